import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';
import type { PunchModel } from './punch';

/** A matched punch, also as plain data; "" until a matching was made, null when it found none. */
type PunchReference = PunchModel | object | null | '';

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

/** One meal break of an assignment or a travel. */
export class BreakTimeModel extends DataRecord<BreakTime> {}

export class BreakTimeCollection extends RecordList<BreakTimeModel> {
  static override readonly record = BreakTimeModel;
}
