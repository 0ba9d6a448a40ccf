import type { ConfigType } from 'dayjs';
import { path, sameKey } from '../lib/address';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import type { Transfer } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';
import { FormatOffsetDateTime, FormatSystemDate } from '../services/format';
import { AdminTimeModel } from './admin-time';
import { SJAModel } from './assignment';
import { isSameDay } from './clock-time';
import { type TimeRecord, type TimeType, timeBase } from './time';
import { TimeOffModel } from './time-off';
import { compareTimes } from './time-order';
import { TravelModel } from './travel';
import { UserModel } from './user';

const isOwn = (time: SJAModel) => sameKey(time.get('EmployeeNo'), UserModel.get('Employee')?.id);

const RECORD_CLASSES = {
  Assignment: SJAModel,
  Travel: TravelModel,
  TimeOff: TimeOffModel,
  Unavailability: TimeOffModel,
  Time: AdminTimeModel,
};

/** The class of a time record's data; none for a type that is no time record. */
const timeRecordClass = ({ Type }: { Type?: string }) =>
  Object.hasOwn(RECORD_CLASSES, Type ?? '') ? RECORD_CLASSES[Type as TimeType] : undefined;

/** Builds one time record; nothing for a type that is no time record. */
export function toTimeRecord(data: { Type?: string }) {
  const TimeClass = timeRecordClass(data);
  return TimeClass && new TimeClass(data as object);
}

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

  /**
   * Time off bears the key of its blackout, which work may bear too, and which comes back on each of its days.
   * Admin times made on the device are numbered anew for each assignment.
   */
  protected override memberKey({ Type, PK, BeginDate, ParentTimeNo }: Partial<TimeRecord>) {
    if (Type === 'TimeOff' || Type === 'Unavailability') return [Type, PK, BeginDate].join();
    return Type === 'Time' && Number(PK) < 0 ? [Type, PK, ParentTimeNo].join() : PK;
  }

  override comparator(a: timeBase, b: timeBase) {
    return compareTimes(a, b);
  }

  /** The work of one day. */
  fetchDate(date: ConfigType, options?: Transfer) {
    const isOnDay = (time: SJAModel) => [time.get('BeginDate'), time.get('EndDate')].some(day => isSameDay(day, date));
    return this.#load(FormatSystemDate(date), isOnDay, options);
  }

  fetchOverdue(options?: Transfer) {
    const isMissed = (time: SJAModel) => timeBase.IsOverdueAssignment(time) && !time.isDoneOffline();
    return this.#load('overdue/', time => isMissed(time) && isOwn(time), options);
  }

  fetchUnscheduled(options?: Transfer) {
    return this.#load('unscheduled/', time => timeBase.IsUnscheduledAssignment(time) && isOwn(time), options);
  }

  /** The assignments of a store that its manager may sign now. */
  fetchSignatures(storeNo: Key, options?: Transfer) {
    const now = FormatOffsetDateTime(clock.now()).replaceAll(':', '_').replace('+', '__'); // refused in a path
    const isSignable = (time: SJAModel) =>
      time.get('Type') === 'Assignment' && time.isUnopenSJAReadyForSignature() && sameKey(time.get('StoreNo'), storeNo);
    return this.#load(path`signature/${storeNo}/${now}`, isSignable, options);
  }

  /** Replaces the contents, offline from the assignments at hand. */
  async #load(address: string, isListed: (time: SJAModel) => boolean, options?: Transfer) {
    if (connection.isOnline()) return this.fetch({ ...options, url: this.url() + address, reset: true });
    this.reset([...(this.options.sourceTimes ?? [])].filter(isListed));
  }
}
