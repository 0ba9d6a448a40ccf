import { RecordList } from '../lib/record-list';
import { type TimeRecord, timeBase } from './time';

export interface AdminTime extends TimeRecord {
  Locked: boolean;
}

/** A period of office work that an employee books against an assignment. */
export class AdminTimeModel extends timeBase<AdminTime> {
  static override readonly path = 'admintime/';
}

export class AdminTimeCollection extends RecordList<AdminTimeModel> {
  static override readonly record = AdminTimeModel;
}
