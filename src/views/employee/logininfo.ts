import dayjs from 'dayjs';
import type { Popup } from '../../lib/popups';
import { DataRecord } from '../../lib/record';
import { View } from '../../lib/view';
import { AppSessionCollection, type AppSessionModel } from '../../models/app-session';
import type { EmployeeModel } from '../../models/employee';
import type { EmployeeInfoModel } from '../../models/information';
import { UserModel } from '../../models/user';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { format } from '../../services/format';
import { LatestRequest } from '../../services/latest-request';
import { MessageBox } from '../../services/message-box';
import { PageView } from '../common/page';
import { AppSessionDialog } from './appsession';
import './employee-records.css';
import template, { loginInfoPage } from './logininfo.tpl';

interface LoginInfoOptions {
  collection: AppSessionCollection;
  /** Who logged in. */
  employeeModel: EmployeeModel | EmployeeInfoModel;
}

/** Days and months in the order of the client's language. */
const shortDate = (date: string) =>
  dayjs(date).toDate().toLocaleDateString(dayjs.locale(), { day: '2-digit', month: '2-digit', year: 'numeric' });

export function loginInfoTitle({ attributes }: LoginInfoOptions['employeeModel']) {
  const texts = timeTexts();
  return texts.dlg_AppSessionHistory_grdHeaderText + [attributes.FirstName, attributes.LastName].join(' ');
}

/** An employee's logins between two days, each of which opens at a tap. */
export class LoginInfoView extends View {
  collection: AppSessionCollection;
  readonly range: DataRecord<{ FromDate: string; ToDate: string }>;
  readonly #request = this.own(new LatestRequest());

  constructor(
    private readonly options: LoginInfoOptions,
    private readonly parentPopup?: Popup,
  ) {
    super();
    this.el.className = 'form scrolling';
    this.collection = options.collection;
    const { fromDate: FromDate, toDate: ToDate } = this.collection;
    this.range = new DataRecord({ FromDate, ToDate });
    this.listenTo(this.range, 'change', this.render);
  }

  render() {
    this.draw(template(this));
  }

  /** What is wrong with the two days. */
  get #finding() {
    const { FromDate, ToDate } = this.range.attributes;
    const texts = timeTexts();
    if (!FromDate && !ToDate) return texts.dlg_AppSessionHistory_msg_SelectFromDateAndToDate;
    if (!FromDate) return texts.dlg_AppSessionHistory_msg_SelectFromDate;
    if (!ToDate) return texts.dlg_AppSessionHistory_msg_SelectToDate;
    if (!dayjs(FromDate).isAfter(ToDate, 'day')) return undefined;
    const { Literal_msgFromDateLaterThanToDate: text } = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
    return format(text, texts.dlg_AppSessionHistory_lblToDateContent, texts.dlg_AppSessionHistory_lblFromDateContent);
  }

  async displayButton() {
    const { PK: EmployeeNo } = this.options.employeeModel.attributes;
    const { parentPopup } = this;
    reportButton('LoginInfo', 'Display', `employeeNo=${EmployeeNo}.`);
    const finding = this.#finding;
    if (finding) {
      const { ValidationErrors } = LocalizedStrings.MobileClient_Literals;
      await MessageBox.tell(ValidationErrors, finding, { parentPopup, ShowParentAfterOk: true });
      return;
    }
    const collection = new AppSessionCollection();
    collection.fromDate = shortDate(this.range.get('FromDate'));
    collection.toDate = shortDate(this.range.get('ToDate'));
    const answer = await this.#request.ask(() => collection.fetchWithDateRange({ data: { EmployeeNo } }), {
      objectName: 'Login Info (displayButton)',
      data: `User No: ${UserModel.get('RDUserNo')}`,
      whatHappened: 'An error occurred while displaying Login Info.',
      parentPopup,
      goesBack: true,
    });
    if (!answer) return;
    this.collection = collection;
    this.render();
  }

  open({ id: appsessionid }: AppSessionModel) {
    reportButton('LoginInfo', 'LoginInfoList', `appSessionID=${appsessionid}`);
    new AppSessionDialog({ appsessionid, parentPopup: this.parentPopup }).show();
  }
}

export class LoginInfoPage extends PageView {
  override headerConfig;
  readonly view: LoginInfoView;

  constructor(options: LoginInfoOptions) {
    super();
    this.headerConfig = { title: loginInfoTitle(options.employeeModel), mailBtn: false };
    this.view = this.own(new LoginInfoView(options));
  }

  render() {
    this.view.render();
    this.draw(loginInfoPage(this));
  }

  leave() {
    reportButton('LoginInfo', 'Close');
    application.VUVeruda.back();
  }
}
