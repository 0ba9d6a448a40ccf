import dayjs from 'dayjs';
import { path } from '../../lib/address';
import { clock } from '../../lib/clock';
import { withBreaks } from '../../lib/markup';
import { oneAtATime } from '../../lib/one-at-a-time';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import type { WorkSchedule, WorkSchedules } from '../../models/work-schedule';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { reportButton, reportDialog } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import type { DialogOptions } from '../../services/dialog';
import { FormatDate, FormatSystemDate } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { showDatePicker } from '../../services/pickers';
import { callService } from '../../services/web-service';
import { EditorDialog } from '../common/editor-dialog';
import './employee.css';
import template from './employeeavailability-dialog.tpl';
import { EmployeeAvailabilityCalendarDialog } from './employeeavailabilitycalendar';
import { saveAvailability } from './save-availability';

interface AvailabilityOptions extends DialogOptions {
  employeeno?: number | string | null;
  /** Told once everything is loaded. */
  callback?(answer: 'ok'): void;
}

/** Edits how much, how far from home and when an employee can work; `finished` gives true if any of it was saved. */
export class EmployeeAvailabilityDialog extends EditorDialog {
  readonly id = 'pupEmployeeAvailabilityDialog';
  override deferShow = true;
  override maxWidth = undefined;
  readonly employee: EmployeeModel;
  readonly today = FormatSystemDate();
  readonly mayEditHours = UserModel.HasPermission('Edit_Schedule_Availability');
  current!: WorkSchedule;
  future!: WorkSchedule;
  /** Where the future schedule takes over; empty while no day is chosen. */
  futureDate = '';
  isFutureChecked = false;
  isEmployeeEdited = false;
  /** The schedules have been sent, though perhaps without an answer. */
  isSent = false;
  /** The future schedule has got periods, here or before. */
  #hasFuture = false;
  #isFutureDeleted = false;

  constructor(private readonly options: AvailabilityOptions) {
    super(options);
    reportDialog('EmployeeAvailabilityDialog');
    this.employee = new EmployeeModel({ PK: Number(options.employeeno) });
    void this.loadViewData();
  }

  async loadViewData() {
    const isLoaded = (await this.#fetchEmployee()) && (await this.#fetchSchedules());
    if (!isLoaded) return this.cancelShow();
    this.#followEmployee();
    this.deferShow = false;
    this.options.callback?.('ok');
  }

  #load<T>(request: () => Promise<T>, whatHappened: string) {
    return ask(request, {
      objectName: 'Employee Availability',
      data: `Employee: ${this.employee.id}`,
      whatHappened,
      goesBack: this.options.callback !== undefined, // a link from outside has nothing else to show
      parentPopup: this.parentPopup,
    });
  }

  #fetchEmployee() {
    return this.#load(() => this.employee.fetch(), 'An error occurred while fetching Employee.');
  }

  async #fetchSchedules() {
    const EmployeeNo = this.employee.get('PK');
    const schedules = (await this.#load(
      () => callService('GET', path`employee/workschedule/${EmployeeNo}`),
      'An error occurred while fetching Employee Work Schedule.',
    )) as WorkSchedules | undefined;
    if (!schedules) return false;
    this.current = { ...schedules.CurrentWorkSchedule, EmployeeNo };
    this.future = { ...schedules.FutureWorkSchedule, EmployeeNo };
    const { BeginDate, BlackOuts } = this.future;
    this.futureDate = BeginDate ? FormatSystemDate(BeginDate) : '';
    this.#hasFuture = BlackOuts.length > 0;
    this.#checkFuture();
    return true;
  }

  #followEmployee() {
    const { employee } = this;
    const minutes = employee.get('EmployeeStandardMinutes');
    employee.set('EmployeeStandardHours', minutes ? (minutes / 60).toFixed(2) : null);
    this.listenTo(employee, 'change:EmployeeStandardHours', (_employee, hours: string | null) => {
      employee.set('EmployeeStandardMinutes', hours ? Math.round(Number(hours) * 60) : null);
    });
    this.listenTo(employee, 'change', () => {
      this.isEmployeeEdited = true;
      this.isChanged = true;
    });
  }

  render() {
    this.draw(template(this));
  }

  explain(header: string, text: string) {
    return this.#tell(header, withBreaks(text));
  }

  #tell(header: string, text: string) {
    return MessageBox.tell(header, text, { parentPopup: this, ShowParentAfterOk: true });
  }

  #warn(text: string) {
    return this.#tell(LocalizedStrings.MobileClient_Literals.ValidationWarnings, text);
  }

  #edited() {
    this.isChanged = true;
    this.render();
  }

  async #editWeek(availabilityType: 'Current' | 'Future', availabilitySchedule: WorkSchedule) {
    const dialog = new EmployeeAvailabilityCalendarDialog({
      availabilityType,
      availabilitySchedule,
      parentPopup: this,
    });
    dialog.show();
    return (await dialog.finished) as WorkSchedule | undefined;
  }

  async editCurrent() {
    const schedule = await this.#editWeek('Current', this.current);
    if (!schedule) return;
    this.current = schedule;
    this.#checkFuture();
    this.#edited();
  }

  async editFuture() {
    const texts = timeTexts();
    if (!this.futureDate && !this.future.BlackOuts.length) {
      await this.#warn(texts.dlg_EmployeeWeekSchedule_Validate_MissingFutureScheduleStartDate);
      return;
    }
    const schedule = await this.#editWeek('Future', { ...this.future, BeginDate: this.futureDate || null });
    if (!schedule) return;
    this.future = schedule;
    this.#hasFuture = true;
    this.#checkFuture();
    this.#edited();
  }

  #checkFuture() {
    this.isFutureChecked = this.#hasFuture || (this.future.PK != null && !this.#isFutureDeleted);
  }

  futureavailabilitychanged({ target }: Event) {
    this.isFutureChecked = (target as HTMLInputElement).checked;
    this.#edited();
  }

  /** The web service holds a future schedule. */
  get isFutureStored() {
    return Number(this.future.PK) > 0 && !this.#isFutureDeleted;
  }

  employeeSaved() {
    this.isEmployeeEdited = false;
    this.dialogResult = true;
  }

  futureDeleted() {
    this.dialogResult = true;
    this.future = { ...this.future, BlackOuts: [] };
    this.#hasFuture = false;
    this.#isFutureDeleted = true;
  }

  async selectWorkDate(shown = this.futureDate): Promise<void> {
    const date = await showDatePicker(shown && FormatDate(shown));
    if (!date) return;
    const day = FormatSystemDate(date);
    if (day > FormatSystemDate()) {
      this.futureDate = day;
      return this.#edited();
    }
    await this.#warn(
      LocalizedStrings.MobileClient_Views.EmployeeAvailabilityView_Validate_FutureScheduleStartDateMustBeAfterToday,
    );
    await new Promise(isBack => this.once('activate', isBack)); // it would cover the picker
    return this.selectWorkDate(FormatSystemDate(dayjs(clock.now()).add(1, 'day')));
  }

  readonly accept = oneAtATime(async () => {
    reportButton('EmployeeAvailabilityDialog', 'OK');
    if (!(await saveAvailability(this))) return;
    this.dialogResult = true;
    this.close();
  });

  giveUp() {
    reportButton('EmployeeAvailabilityDialog', 'Cancel');
    this.close();
  }
}
