import { encodeValue, path, sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import { View } from '../../lib/view';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import type { DialogOptions } from '../../services/dialog';
import { format } from '../../services/format';
import { LatestRequest } from '../../services/latest-request';
import { callService } from '../../services/web-service';
import './employeestats.css';
import template from './employeestats.tpl';

/** How many employees have the same score. */
export interface Score {
  NormalizedValue: number;
  Employees: number;
  /** It is that of the employee shown. */
  isActiveEmployeeScore: boolean;
}

interface StatsOptions extends DialogOptions {
  employeeno: number;
  employeeid: string;
}

const ID_MARKER = '<|EmployeeID|>';

export const maySeeStatistics = (employeeNo: unknown) =>
  UserModel.HasPermission(
    sameKey(employeeNo, UserModel.get('Employee')?.id) ? 'ViewOwnPerformanceMetrics' : 'ViewAnothersPerformanceMetrics',
  );

/** Where an employee stands among all others: a chart, or the firm's own picture in its place. */
export class EmployeeStatsView extends View {
  scores?: Score[];
  readonly #loading = this.own(new LatestRequest());

  constructor(private readonly options: StatsOptions) {
    super();
    this.render();
    if (!this.imageAddress && connection.isOnline()) void this.loadViewData();
  }

  async loadViewData() {
    const { employeeno, parentPopup } = this.options;
    const request = () => callService('GET', path`employeeperformancestatistics/${employeeno}`);
    this.scores = (await this.#loading.ask(request, {
      objectName: 'Employee Performance',
      data: `Employee: ${employeeno}`,
      whatHappened: 'An error occurred while fetching Employee Performance.',
      isQuiet: true, // the profile around it can be read meanwhile
      parentPopup,
    })) as Score[] | undefined;
    this.render();
  }

  get imageAddress() {
    return format(AppModel.featureText('Employee_KPI_Image_URL').trim(), encodeValue(this.options.employeeno));
  }

  /** Of the page that tells more. */
  get pageAddress() {
    const address = AppModel.featureText('Employee_KPI_Page_URL').trim();
    const employeeID = encodeValue(this.options.employeeid);
    return address.includes(ID_MARKER) ? address.replace(ID_MARKER, () => employeeID) : format(address, employeeID);
  }

  render() {
    this.draw(template(this));
  }
}
