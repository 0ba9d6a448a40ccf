import type { ConfigType } from 'dayjs';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { UserModel } from '../../models/user';
import { timeTexts } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { FormatSystemDate, FormatTime } from '../../services/format';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';
import { resumeSaves } from '../common/justification-dialog';
import { promptDiscardChanges } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { whileSaving } from '../common/while-saving';
import { WorkTimeView } from '../common/worktime';
import { DayScheduleView } from './day-schedule';
import { JobPriorityDateTimeView, type PrioritySchedule } from './priority-date';
import template from './reschedule.tpl';
import { saveReschedule } from './reschedule-save';

export interface RescheduleData {
  Assignment: object;
  JobPriorityScheduleResult: { PrioritySchedule: PrioritySchedule | null } | null;
  AuditedAssignment: object | null;
  BeginDateTime: string;
}

interface LoadOptions {
  Sjaid: string;
  /** The assignment may not be moved. */
  failCallBack(): void;
}

export async function getLoadData({ Sjaid, failCallBack }: LoadOptions) {
  const { id: employeeno } = UserModel.ownEmployee();
  const body = { begindatetime: AppModel.get('calendarDisplayDate'), sjano: Sjaid, employeeno };
  const data = (await load(() => callService('POST', 'rescheduledata/', { body }), {
    objectName: 'Reschedule (getLoadData)',
    data: `SJA: ${Sjaid}`,
    whatHappened: 'An error occurred while fetching reschedule on SJA.',
  })) as RescheduleData | undefined;
  if (!data) return undefined;
  const model = new SJAModel(data.Assignment);
  if (model.get('AllowReschedule')) return { model, data };
  failCallBack();
  return undefined;
}

interface RescheduleOptions {
  sjamodel: SJAModel;
  PrioritySchedule?: PrioritySchedule | null;
  AuditedAssignment?: SJAModel | null;
  /** Proposed for an assignment without date and time. */
  BeginDateTime?: string;
}

/** Times are compared as they are shown; one that is missing differs from any other. */
const isOtherDay = (a: ConfigType, b: ConfigType) => FormatSystemDate(a || null) !== FormatSystemDate(b || null);
const isOtherTime = (a: ConfigType, b: ConfigType) => FormatTime(a || null) !== FormatTime(b || null);

/** The page that moves one assignment to another day and time, beside what its employee does on that day. */
export class RescheduleDialog extends PageView {
  override headerConfig = {
    title: timeTexts().dlg_Reschedule_btnRescheduleContent,
    backBtn: true,
    mailBtn: false,
  };
  readonly sjamodel: SJAModel;
  readonly AuditedAssignment?: SJAModel | null;
  readonly picker: WorkTimeView;
  readonly schedule: DayScheduleView;

  constructor({ sjamodel, PrioritySchedule, AuditedAssignment, BeginDateTime }: RescheduleOptions) {
    super();
    this.sjamodel = sjamodel;
    this.AuditedAssignment = AuditedAssignment;
    this.schedule = this.own(new DayScheduleView(sjamodel.get('BeginDate')));
    // A restart brings the copy back with the edited record.
    if (!sjamodel.get('OriginalSJA')) sjamodel.set('OriginalSJA', sjamodel.clone(), { silent: true, received: true });
    sjamodel.original = sjamodel.get('OriginalSJA');

    this.listenTo(sjamodel, 'change:BeginTime', this.BeginTimeChanged);
    this.listenTo(sjamodel, 'change:BeginDate', this.onChange);
    this.listenTo(EventDispatcher, 'timeUpdated', this.onChange);
    resumeSaves(this, sjamodel, () => this.btnReschedule_clicked());
    const days = PrioritySchedule?.Days ?? [];
    const options = { model: sjamodel, days };
    this.picker = this.own(days.length ? new JobPriorityDateTimeView(options) : new WorkTimeView(options));
    const isUnplanned = !sjamodel.get('BeginDate') && !sjamodel.get('BeginTime');
    if (sjamodel.get('BeginDate')) this.onChange();
    else if (isUnplanned && BeginDateTime && !days.length) {
      sjamodel.set({ BeginDate: BeginDateTime, BeginTime: BeginDateTime });
    }
  }

  render() {
    this.picker.render({ showEndTime: false, showDuration: true });
    this.schedule.render();
    this.update();
    this.trigger('ListenToModel');
  }

  update() {
    this.draw(template(this));
  }

  onChange() {
    const { sjamodel } = this;
    if (isOtherDay(sjamodel.original?.get('DefaultBeginTime'), sjamodel.get('BeginDate'))) {
      sjamodel.changedAfterFetch = true;
    }
    this.#showSchedule();
  }

  BeginTimeChanged() {
    const { sjamodel } = this;
    if (isOtherTime(sjamodel.original?.get('DefaultBeginTime'), sjamodel.get('BeginTime'))) {
      sjamodel.changedAfterFetch = true;
    }
  }

  #showSchedule() {
    const { BeginDate: begindatetime, EmployeeNo: employeeno, PK } = this.sjamodel.attributes;
    if (!begindatetime || !connection.isOnline()) return this.schedule.keep();
    void this.schedule.fetch({
      begindatetime,
      employeeno,
      objectName: 'rescheduletimecollection (onChange)',
      data: `SJA: ${PK}`,
      whatHappened: 'An error occurred while Reschedule SJA',
      isAskedOnce: true,
    });
  }

  async btnReschedule_clicked() {
    if (!(await whileSaving(this, () => saveReschedule(this)))) return;
    this.sjamodel.changedAfterFetch = false;
    application.VUVeruda.back();
  }

  isUnsaved() {
    return this.sjamodel.changedAfterFetch;
  }

  onNavigate() {
    if (!this.isUnsaved()) return true;
    void this.#askToLeave();
    return false;
  }

  async #askToLeave() {
    if (!(await promptDiscardChanges('Reschedule'))) return;
    this.sjamodel.changedAfterFetch = false;
    application.VUVeruda.back(); // wherever the user was heading
  }
}
