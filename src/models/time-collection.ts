import { RecordList } from '../lib/record-list';
import { AdminTimeModel } from './admin-time';
import { SJAModel } from './assignment';
import { type TimeType, timeBase } from './time';
import { TimeOffModel } from './time-off';
import { TravelModel } from './travel';

const RECORD_CLASSES = {
  Assignment: SJAModel,
  Travel: TravelModel,
  TimeOff: TimeOffModel,
  Unavailability: TimeOffModel,
  Time: AdminTimeModel,
};

/** The class of a time record's data; none for a type that is no time record. */
export const timeRecordClass = ({ Type }: { Type?: string }) =>
  Object.hasOwn(RECORD_CLASSES, Type ?? '') ? RECORD_CLASSES[Type as TimeType] : undefined;

interface TimeListOptions {
  /** The assignments that are at hand offline. */
  sourceTimes?: Iterable<SJAModel>;
}

/** Records of the calendar, in its order. */
export class TimeCollection extends RecordList<timeBase, TimeListOptions> {
  static override readonly record = timeBase;
  static override readonly path = 'time/';

  override recordClass(data: { Type?: string }) {
    return timeRecordClass(data);
  }
}
