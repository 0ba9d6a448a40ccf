import dayjs from 'dayjs';
import { AppModel } from '../../models/app';
import { type BlackoutModel, TimeOffModel } from '../../models/time-off';
import { UserModel } from '../../models/user';
import { timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { FormatSystemDate, MinDate } from '../../services/format';
import { load } from '../../services/load';
import { resumeSaves } from '../common/justification-dialog';
import { promptDiscardChanges } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { sendingNew } from '../common/send-new';
import { whileSaving } from '../common/while-saving';
import { BeginEndDateView } from './beginenddate';
import { isReadOnly } from './period';
import { findSent, saveTimeOff } from './save';
import template from './timeoff.tpl';

interface LoadOptions {
  /** 0 for a new one. */
  timeoffid: string;
  /** Where a new one begins. */
  Begindate?: string | null;
}

export async function getLoadData({ timeoffid, Begindate }: LoadOptions) {
  UserModel.ownEmployee();
  const model = new TimeOffModel({ PK: Number(timeoffid) });
  const answer = await load(() => model.fetch(), {
    objectName: 'Timeoff (getLoadData)',
    data: `Timeoff: ${timeoffid}`,
    whatHappened: 'An error occurred while fetching Timeoff.',
  });
  if (!answer) return undefined;
  if (Number(timeoffid) === 0) begin(model, Begindate);
  return { model };
}

function begin(timeOff: TimeOffModel, Begindate?: string | null) {
  const EmployeeNo = AppModel.get('calendarEmployeeNo') || UserModel.ownEmployee().get('PK');
  timeOff.set('PK', 0);
  timeOff.get('BlackOut').set({ EmployeeNo });
  const date = dayjs(Begindate || null);
  if (!date.isValid() || date.isSame(MinDate, 'day')) return;
  const day = FormatSystemDate(date);
  timeOff.get('BlackOut').set({ BeginDate: day, EndDate: day });
  timeOff.set('DisplayDate', date.format('M/D/YYYY'));
}

interface TimeOffOptions {
  blackoutmodel: BlackoutModel;
  timeoffmodel: TimeOffModel;
}

/** The page that tells when an employee cannot work, once or every week. */
export class TimeOffDialog extends PageView {
  override headerConfig;
  readonly model: BlackoutModel;
  readonly timeoffmodel: TimeOffModel;
  readonly period: BeginEndDateView;
  readonly sendNew = sendingNew(findSent);

  constructor({ blackoutmodel, timeoffmodel }: TimeOffOptions) {
    super();
    const texts = timeTexts();
    const isStored = Number(blackoutmodel.id) > 0;
    const title = isStored ? texts.dlg_BlackOut_hdrUpdateTimeOffText : texts.dlg_BlackOut_hdrAddTimeOffText;
    this.headerConfig = { title, backBtn: true, mailBtn: false };
    this.model = blackoutmodel;
    this.timeoffmodel = timeoffmodel;
    const { DaysofWeekList } = timeoffmodel.attributes;
    this.period = this.own(new BeginEndDateView({ model: blackoutmodel, DaysofWeekList }));
    this.listenTo(blackoutmodel, 'change', () => {
      timeoffmodel.changedAfterFetch = true;
    });
    resumeSaves(this, blackoutmodel, () => this.btnOK_clicked());
  }

  get isReadOnly() {
    return isReadOnly(this.model);
  }

  render() {
    this.period.render();
    this.update();
    this.trigger('ListenToModel');
  }

  update() {
    this.draw(template(this));
  }

  async btnOK_clicked() {
    if (await whileSaving(this, () => saveTimeOff(this))) application.VUVeruda.back();
  }

  isUnsaved() {
    return this.timeoffmodel.changedAfterFetch;
  }

  onNavigate() {
    if (!this.isUnsaved()) return true;
    void this.#askToLeave();
    return false;
  }

  async #askToLeave() {
    if (!(await promptDiscardChanges('TimeOff', 'Cancel Changes'))) return;
    this.timeoffmodel.changedAfterFetch = false;
    reportButton('Cancel', 'Timeoff');
    application.VUVeruda.goOn();
  }

  cancel() {
    reportButton('Cancel', 'Timeoff');
    application.VUVeruda.back();
  }
}
