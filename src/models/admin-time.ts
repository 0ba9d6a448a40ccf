import { clock } from '../lib/clock';
import { RecordList } from '../lib/record-list';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import { AppModel } from './app';
import { isOffGrid, isTooFarAhead, placePeriod } from './clock-time';
import { type TimeRecord, timeBase } from './time';
import { foundErrors, type ValidationMessage } from './validation-message';

export interface AdminTime extends TimeRecord {
  Locked: boolean;
}

/** A period of office work that an employee books against an assignment. */
export class AdminTimeModel extends timeBase<AdminTime> {
  static override readonly path = 'admintime/';

  hasTimes() {
    return Boolean(this.get('BeginDate') && this.get('BeginTime') && this.get('EndTime'));
  }

  period() {
    return placePeriod(this.get('BeginDate'), this.get('BeginTime'), this.get('EndTime'));
  }
}

export class AdminTimeCollection extends RecordList<AdminTimeModel> {
  static override readonly record = AdminTimeModel;

  /** Appends each kind of fault once, however many admin times have it. */
  beforeUpdate(messages: ValidationMessage[]) {
    const { MobileClient_Models: texts, MobileClient_Views: views, MobileClient_Literals: words } = LocalizedStrings;
    const interval = AppModel.get('TimeInterval');
    const now = clock.now();
    const complete = this.models.filter(time => time.hasTimes());
    const findings = foundErrors('AdminTimes', [
      [complete.length < this.length, texts.ValidateAdmin_MissingBeginEndDateTime],
      [
        complete.some(time => time.get('BeginTime') === time.get('EndTime')),
        format(views.CallreportViewValidate_ActivityDuration, words.Admin),
      ],
      [
        complete.some(time => isOffGrid(time.get('BeginTime'), interval)),
        format(views.AdmintimeView_AdminBeginTime_ViolatesTimeInterval, interval),
      ],
      [
        complete.some(time => isOffGrid(time.get('EndTime'), interval)),
        format(views.AdmintimeView_AdminEndTime_ViolatesTimeInterval, interval),
      ],
      [complete.some(time => isTooFarAhead(time.period(), now)), texts.ValidateAdmin_CompletedTimeErrorText],
    ]);
    messages.push(...findings);
  }
}
