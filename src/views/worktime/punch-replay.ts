import dayjs, { type Dayjs } from 'dayjs';
import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { SJAModel } from '../../models/assignment';
import type { PunchModel } from '../../models/punch';
import { FormatOffsetDateTime, Time } from '../../services/format';
import { beginByClockOf, endAfterBreak, endFrom, fitBegins, roundBegin, timeInterval } from './durations';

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

/** The work time that punches tell: begin and end on the grid, and longer pauses between two works as breaks. */
export function replayPunches(
  punches: readonly PunchModel[],
  interval: number,
  minBreakMinutes: number,
  lastAllowedBegin?: string | null,
) {
  const work: RestoredWork = { breaks: [] };
  const addMealBreak = (begin: Dayjs, end?: Dayjs) => {
    const pause = work.breaks.at(-1);
    if (pause?.end?.isAfter(begin)) pause.end = begin; // the start after it was rounded up
    work.breaks.push({ begin, end });
  };
  let breakBegin: Dayjs | undefined;
  let started: Dayjs | undefined;
  let stopped: Dayjs | undefined;
  for (const punch of punches) {
    const cause = punch.get('Cause');
    const time = punchTime(punch);
    const minute = time.subtract(time.second(), 'second');
    if (cause === 'Start Work Punch') {
      const onGrid = roundBegin(minute, interval, lastAllowedBegin);
      // Rounding may lengthen a pause, which makes no meal break of a few minutes.
      const pause = work.end ? Math.min(onGrid.diff(work.end, 'minute'), time.diff(stopped, 'minute')) : 0;
      if (pause > 0 && pause >= minBreakMinutes) work.breaks.push({ begin: work.end as Dayjs, end: onGrid });
      work.begin ??= onGrid;
      work.end = undefined; // it goes on, and a pause that was no break counts
      started ??= time;
      work.startTime = started;
    } else if (cause === 'Stop Work Punch') {
      const end = endAfterBreak(minute, work.breaks.at(-1)?.end, interval);
      work.end = work.begin ? endFrom(work.begin, end, time.diff(started, 'minute'), interval) : end;
      work.startTime = null;
      stopped = time;
    } else if (cause) {
      if (cause === 'End Meal Break Punch' && breakBegin) {
        const taken = { begin: breakBegin, end: time };
        const fitted = work.begin && fitBegins(work.begin, taken, interval, lastAllowedBegin);
        addMealBreak(fitted?.begin ?? breakBegin, time);
        work.begin = fitted?.work;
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
  const writeBegin = (from?: Dayjs, until?: Dayjs) => write(from && until ? beginByClockOf(until, from) : from);
  const BreakTimes = breaks.map((each, index) => ({
    PK: -1 - index,
    BeginTime: writeBegin(each.begin, each.end),
    EndTime: each.end ? write(each.end) : null,
    FromEditmode: false,
  }));
  sja.get('BreakTimes').reset(BreakTimes);
  const BeginTime = writeBegin(begin, end);
  sja.set({ BeginDate: BeginTime, BeginTime, EndTime: write(end) });
}
