import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import { AppModel } from './app';
import { alignOffsets, isOffGrid } from './clock-time';
import { type PunchReference, pushPinOf } from './push-pins';
import { foundErrors, type ValidationMessage } from './validation-message';

export interface BreakTime {
  /** Negative for a break made on the device. */
  PK: Key;
  BeginTime: string | null;
  /** Null while the break is in progress. */
  EndTime: string | null;
  /** Added by hand, not by the meal-break buttons. */
  FromEditmode: boolean;
  BreakBeginTimePunch: PunchReference;
  BreakEndTimePunch: PunchReference;
  /** The user has confirmed a short meal break. */
  SuppressBreakMinLimitValidation: boolean;
  IsDirty: boolean;
}

/** Minutes below which a meal break can only be cancelled, and a pause between two works is none. */
export const shortestBreakMinutes = () => Math.trunc(AppModel.featureNumber('TimeBreakMinLimit', 0));

/** Minutes that a meal break has to last, unless the employee insists on ending it. */
export const requiredBreakMinutes = () => Math.trunc(AppModel.featureNumber('TimeBreakMinWarning', 0));

/** What pages note on a break, which is no edit of it. */
const BOOKKEEPING = ['IsDirty', 'FromEditmode', 'BreakBeginTimePunch', 'BreakEndTimePunch'];

/** One meal break of an assignment or a travel. */
export class BreakTimeModel extends DataRecord<BreakTime> {
  constructor(...args: ConstructorParameters<typeof DataRecord<BreakTime>>) {
    super(...args);
    this.on('change', this.onChange);
  }

  protected override defaults(): object {
    return { BreakBeginTimePunch: '', BreakEndTimePunch: '' };
  }

  onChange() {
    if (this.lastChanged.some(name => !BOOKKEEPING.includes(name))) this.set('IsDirty', true);
  }

  /** The latest update was no edit. */
  isBookkeeping() {
    return this.lastChanged.length > 0 && this.lastChanged.every(name => BOOKKEEPING.includes(name));
  }

  override toJSON() {
    return alignOffsets(super.toJSON());
  }

  preparePushPinIcons() {
    return {
      BreakBeginPushPin: pushPinOf(this.get('BreakBeginTimePunch')),
      BreakEndTimePushPin: pushPinOf(this.get('BreakEndTimePunch')),
    };
  }
}

export class BreakTimeCollection extends RecordList<BreakTimeModel> {
  static override readonly record = BreakTimeModel;

  /**
   * Appends each kind of fault once; a break in progress may lack its end when the caller says so.
   * What was punched is a fact, and needs no place on the grid: else no visit with a real break could be saved.
   */
  beforeUpdate(messages: ValidationMessage[], mayLackEnd = false, isPunched = (_time?: string | null) => false) {
    const { MobileClient_Models: texts, MobileClient_Views: views } = LocalizedStrings;
    const interval = AppModel.get('TimeInterval');
    const breaks = this.models.map(each => each.attributes);
    const isMisplaced = (time?: string | null) => isOffGrid(time, interval) && !isPunched(time);
    const checked = mayLackEnd ? breaks : breaks.filter(({ BeginTime, EndTime }) => BeginTime && EndTime);
    const findings = foundErrors('BreakTimes', [
      [mayLackEnd && breaks.some(({ BeginTime }) => !BeginTime), texts.ValidateBreak_MissingBeginTime],
      [checked.length < breaks.length, texts.ValidateBreak_MissingBeginDateTime],
      [
        checked.some(({ BeginTime, EndTime }) => BeginTime && BeginTime === EndTime),
        views.CallreportViewValidate_BreakBeginTimeAndEndTimeAreSame,
      ],
      [
        checked.some(({ BeginTime }) => isMisplaced(BeginTime)),
        format(views.BreaktimeView_BreakBeginTime_ViolatesTimeInterval, interval),
      ],
      [
        checked.some(({ EndTime }) => isMisplaced(EndTime)),
        format(views.BreaktimeView_BreakEndTime_ViolatesTimeInterval, interval),
      ],
    ]);
    messages.push(...findings);
  }
}
