import { isSame, type Json } from '../lib/plain';
import { readDay, readTimeOfDay } from '../services/format';
import { workSpan } from './assignment-checks';
import type { StoreJobAssignment } from './assignment-data';
import { placeTime, toText } from './clock-time';
import { timeBase } from './time';

const TIMES = ['BeginDate', 'BeginTime', 'EndTime'] as const;
const PLAN = ['OriginalBeginDate', 'OriginalBeginTime', 'OriginalEndTime'] as const;

const secondsOf = ({ BeginTime, EndTime }: Partial<StoreJobAssignment>) =>
  [BeginTime, EndTime].map(time => readTimeOfDay(time).second());

/**
 * The hours of an assignment. Until it is worked its times are those of its plan, and nothing else tells the two apart: here
 * as for the web service, hours that are the same as planned, to the second, count as not worked.
 */
export class AssignmentHours extends timeBase<StoreJobAssignment> {
  /** The times as they were planned. */
  schedule() {
    const { OriginalBeginDate: BeginDate, OriginalBeginTime: BeginTime, OriginalEndTime: EndTime } = this.attributes;
    return { BeginDate, BeginTime, EndTime };
  }

  /** Assembly work can be saved in parts, and then stays open. */
  isWorkedInPart() {
    const isAssembly = this.get('JobInfo')?.get('SystemActivityID') === 'Assembly';
    const work = workSpan(this);
    if (!isAssembly || this.get('Status') === 'Completed' || !work) return false;
    const plan = this.schedule();
    // Punctual work is rounded to the minutes of its plan, but keeps the seconds of its punches.
    return !isSame(work, workSpan({ attributes: plan })) || !isSame(secondsOf(this.attributes), secondsOf(plan));
  }

  /** Hours were entered since the work was loaded, or wait on the device from before. */
  hasNewHours(loaded: AssignmentHours) {
    const isChanged = TIMES.some(name => this.get(name) !== loaded.get(name));
    return loaded.get('IsDirty') || (isChanged && TIMES.some(name => this.get(name)));
  }

  /** The hours as they stand, and as they were planned. */
  work(): Json {
    const now = this.toJSON();
    return Object.fromEntries(
      [...TIMES, 'BreakTimes', ...PLAN].filter(name => name in now).map(name => [name, now[name]]),
    );
  }

  /** The hours that the web service has. */
  savedWork(): Json {
    const known = this.get('IsDirty') ? { ...this.schedule(), BreakTimes: [] } : this.work();
    return this.get('SavedWork') ?? known;
  }

  /** Hours that were sent without an answer may have arrived, and a work order that is saved later must not undo them. */
  noteSentWork(work: Json, IgnoreWarnings: boolean) {
    const sent = { ...work, IgnoreWarnings };
    const others = (this.get('SentWork') ?? []).filter(each => !isSame(each, sent)); // else each lost attempt adds to the next
    this.set({ SentWork: [...others, sent] }, { received: true });
  }

  /** What is refused was not stored by an earlier attempt either, unless that had accepted what is a mere warning. */
  noteRefusedWork(work: Json, isError: boolean) {
    const isStopped = ({ IgnoreWarnings, ...sent }: Json) => isSame(sent, work) && (isError || !IgnoreWarnings);
    const SentWork = this.get('SentWork')?.filter(sent => !isStopped(sent));
    if (SentWork) this.set({ SentWork }, { received: true });
  }

  /** Ends the work after its planned minutes. */
  setEndDateTime() {
    const begin = this.get('BeginTime');
    this.set('EndTime', begin ? toText(placeTime(begin, begin) + Number(this.get('Duration') || 0)) : null);
  }

  /** Work that is opened for the first time starts without times, and opening it is no edit. */
  clearTime() {
    if (this.get('JobInfo')?.get('SystemActivityID') === 'Assembly') this.#leaveFormerBreaks();
    this.set({ BeginDate: '', BeginTime: '', EndTime: '' }, { silent: true });
  }

  /** Assembly work can be saved in part and then rescheduled. The breaks of the former day may still be there. */
  #leaveFormerBreaks() {
    const day = this.get('OriginalBeginDate');
    const breaks = this.get('BreakTimes');
    const former = breaks?.models.filter(each => readDay(each.get('BeginTime')).isBefore(day, 'day')) ?? [];
    if (!former.length || this.get('IsBreakTimesDirty')) return;
    breaks.remove(former, { silent: true });
    this.unset('BreakDuration', { silent: true }); // their sum
  }

  restoreTime() {
    this.set(this.schedule(), { silent: true });
  }
}
