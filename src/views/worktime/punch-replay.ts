import dayjs, { type Dayjs } from 'dayjs';
import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { SJAModel } from '../../models/assignment';
import type { PunchModel } from '../../models/punch';
import { FormatOffsetDateTime, Time } from '../../services/format';
import { timeInterval } from './durations';
import { beginByClockOf, endBreak, type Grid, start, stop } from './punched-work';

export const punchTime = (punch: PunchModel) => dayjs(punch.get('Location')?.get('ClientDateTime'));

/** The same press of a button, though one copy may have come back from the web service. */
const isTwin = (a: PunchModel, b: PunchModel) =>
  a.get('Type') === b.get('Type') && punchTime(a).isSame(punchTime(b), 'second');

/** Queued punches that the assignment does not have yet. */
export const missingPunches = (sja: SJAModel, queued: readonly PunchModel[]) =>
  queued.filter(
    punch => sameKey(punch.get('TimeNo'), sja.id) && !sja.get('Punches')?.models.some(other => isTwin(punch, other)),
  );

/** All punches of the assignment in time order. */
export const getPunches = (sja: SJAModel, queued: readonly PunchModel[]) =>
  [...(sja.get('Punches')?.models ?? []), ...missingPunches(sja, queued)].sort((a, b) =>
    punchTime(a).diff(punchTime(b)),
  );

/**
 * Hours that are there already may have been corrected since they were punched: a clock was stopped too late, or started
 * only on the way out. Work that was begun again after them is not in them yet.
 */
function isRecorded(sja: SJAModel, punches: readonly PunchModel[]) {
  const end = sja.EndDateTime();
  const starts = punches.filter(punch => punch.get('Cause') === 'Start Work Punch');
  const later = starts.filter(start => punchTime(start).isAfter(end));
  return end !== null && (!later.length || later.length === starts.length);
}

/** Starts and stops take turns, breaks end after they have begun, and nothing is older than a day or the user's other work. */
export function punchesAreEligibleForRestore(
  sja: SJAModel,
  punches: readonly PunchModel[],
  now: Date,
  lastAllowedBegin?: string | null,
) {
  const isWorkSaved = !connection.isOnline() && sja.isDoneOffline();
  if (sja.get('Status') === 'Completed' || isWorkSaved || !punches.length || isRecorded(sja, punches)) return false;

  // The other work's end may have been rounded up, past the first punch of this one.
  const otherEnd = lastAllowedBegin ? dayjs(lastAllowedBegin).subtract(timeInterval(), 'minute').valueOf() : 0;
  const earliest = Math.max(now.getTime() - Time.MILLISECS_PER_DAY, otherEnd);
  let expectedType = 'Start';
  let isBreakOn = false;
  for (const punch of punches) {
    const { Type, Cause } = punch.attributes;
    if (Type === 'Periodic') continue;
    const isOutOfTurn =
      Type !== expectedType ||
      (Cause === 'Begin Meal Break Punch' && isBreakOn) ||
      (Cause === 'End Meal Break Punch' && !isBreakOn);
    if (isOutOfTurn || punchTime(punch).valueOf() < earliest) return false;
    expectedType = Type === 'Start' ? 'Stop' : 'Start';
    if (Cause?.includes('Break')) isBreakOn = Cause === 'Begin Meal Break Punch';
  }
  return true;
}

interface RestoredWork {
  begin?: Dayjs;
  end?: Dayjs;
  breaks: { begin: Dayjs; end?: Dayjs }[];
  /** When work that is still on began; null after a stop, nothing when there was neither. */
  startTime?: Dayjs | null;
}

const toMinute = (time: Dayjs) => time.subtract(time.second(), 'second');

/** The work time that punches tell: begin and end on the grid, and longer pauses between two works as breaks. */
export function replayPunches(punches: readonly PunchModel[], grid: Grid, minBreakMinutes: number) {
  const work: RestoredWork = { breaks: [] };
  const addMealBreak = (taken: Dayjs, end?: Dayjs, begin = taken) => {
    const pause = work.breaks.at(-1);
    if (pause?.end?.isAfter(taken)) pause.end = taken; // the start after it was rounded up
    work.breaks.push({ begin, end });
  };
  let breakBegin: Dayjs | undefined;
  let started: Dayjs | undefined;
  let stopped: Dayjs | undefined;
  for (const punch of punches) {
    const cause = punch.get('Cause');
    const time = punchTime(punch);
    if (cause === 'Start Work Punch') {
      const begin = start(time, grid);
      // Rounding may lengthen a pause, which makes no meal break of a few minutes.
      const rounded = work.end ? toMinute(begin).diff(toMinute(work.end), 'minute') : 0;
      const pause = Math.min(rounded, time.diff(stopped, 'minute'));
      if (work.end && pause > 0 && pause >= minBreakMinutes)
        work.breaks.push({ begin: beginByClockOf(begin, work.end), end: begin });
      work.begin ??= begin;
      work.end = undefined; // it goes on, and a pause that was no break counts
      started ??= time;
      work.startTime = started;
    } else if (cause === 'Stop Work Punch') {
      const { begin, end } = stop(time, { begin: work.begin, started, breakEnd: work.breaks.at(-1)?.end }, grid);
      Object.assign(work, { begin, end, startTime: null });
      stopped = time;
    } else if (cause) {
      if (cause === 'End Meal Break Punch' && breakBegin) {
        const fitted = endBreak({ begin: breakBegin, end: time }, work.begin, grid);
        addMealBreak(breakBegin, time, fitted.begin);
        work.begin = fitted.work;
      }
      breakBegin = cause === 'Begin Meal Break Punch' ? time : undefined;
    }
  }
  if (breakBegin) addMealBreak(breakBegin);
  return work;
}

/** Puts the replayed times in place of the assignment's own. */
export function takeWork(sja: SJAModel, { begin, end, breaks }: RestoredWork) {
  const write = (time?: Dayjs) => (time ? FormatOffsetDateTime(time) : '');
  const BreakTimes = breaks.map((each, index) => ({
    PK: -1 - index,
    BeginTime: write(each.begin),
    EndTime: each.end ? write(each.end) : null,
    FromEditmode: false,
  }));
  sja.get('BreakTimes').reset(BreakTimes);
  sja.set({ BeginDate: write(begin), BeginTime: write(begin), EndTime: write(end) });
}
