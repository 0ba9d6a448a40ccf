import { LocalizedStrings } from '../nls/localized-strings';
import { FormatDate, FormatTime, format } from '../services/format';
import type { SJAModel } from './assignment';
import {
  endAfter,
  isOverlap,
  MINUTES_PER_DAY,
  MINUTES_PER_HOUR,
  type Period,
  placePeriod,
  placeTime,
  toDate,
  toText,
} from './clock-time';
import type { JobInfo } from './information';
import { UserModel } from './user';
import { errorMessage, type ValidationMessage } from './validation-message';

const LONGEST_BREAK = 12 * MINUTES_PER_HOUR;

/** The work from its begin to its end; nothing while a value is missing. */
export function workSpan({ attributes }: Pick<SJAModel, 'attributes'>) {
  const { BeginDate, BeginTime, EndTime } = attributes;
  return BeginDate && BeginTime && EndTime ? placePeriod(BeginDate, BeginTime, EndTime) : undefined;
}

export function hasEndedSince(sja: SJAModel, moment: Date) {
  const work = workSpan(sja);
  return work !== undefined && toDate(work.end) >= moment;
}

const timesOf = ({ begin, end }: Period) => [begin, end].map(time => FormatTime(toText(time)));
const datedTimesOf = (period: Period) => [FormatDate(toDate(period.begin)), ...timesOf(period)];

/** Each pair of periods is told once, with the earlier member of the list first. */
const laterOverlaps = (periods: Period[], index: number) =>
  periods.slice(index + 1).filter(other => isOverlap(periods[index], other));

const overlapMessage = (text: string, ...values: string[]) => errorMessage('Overlap', format(text, ...values));

/** The breaks that have both times, on the work day or after its midnight. */
function breakPeriods(sja: SJAModel, work?: Period) {
  const { BeginDate, BeginTime } = sja.attributes;
  const workBegin = work?.begin ?? (BeginTime ? placeTime(BeginTime, BeginTime) : Number.NEGATIVE_INFINITY);
  return (sja.get('BreakTimes')?.models ?? []).flatMap(each => {
    const [beginTime, endTime] = [each.get('BeginTime')?.trim(), each.get('EndTime')?.trim()];
    if (!beginTime || !endTime) return [];
    const placed = placeTime(BeginDate || beginTime, beginTime);
    const shift = placed < workBegin ? MINUTES_PER_DAY : 0;
    const begin = placed + shift;
    return { begin, end: endAfter(begin, placeTime(BeginDate || endTime, endTime) + shift) };
  });
}

/** Breaks that last too long, lie outside the work, or meet each other. */
export function checkBreakTimes(sja: SJAModel): ValidationMessage[] {
  const { Strings_BreakTime: texts, Strings_Time: timeTexts } = LocalizedStrings;
  const work = workSpan(sja);
  const breaks = breakPeriods(sja, work);
  return breaks.flatMap((each, index) => {
    const isTooLong = each.end - each.begin >= LONGEST_BREAK;
    const isOutside = work && (each.begin < work.begin || each.end > work.end);
    return [
      ...(isTooLong ? [overlapMessage(texts.Validate_Duration)] : []),
      ...(isOutside
        ? [overlapMessage(timeTexts.Validate_BreakTimeOutsideTimeframe, ...timesOf(each))]
        : laterOverlaps(breaks, index).map(other =>
            overlapMessage(texts.Validate_msgBreakTimeConflicts, ...timesOf(each), ...timesOf(other)),
          )),
    ];
  });
}

/** Admin times that meet the work or each other. */
export function checkAdminTimes(sja: SJAModel): ValidationMessage[] {
  const texts = LocalizedStrings.MobileClient_Models;
  const work = workSpan(sja);
  const periods = (sja.get('AdminTimes')?.models ?? []).filter(time => time.hasTimes()).map(time => time.period());
  return periods.flatMap((each, index) => {
    if (work && isOverlap(each, work)) {
      const endDate = FormatDate(toDate(each.end));
      return overlapMessage(texts.ValidateAdmin_ConflictsAssignmentDateTime, ...datedTimesOf(each), endDate);
    }
    return laterOverlaps(periods, index).map(other =>
      overlapMessage(texts.ValidateAdmin_ConflictsAdminTime, ...datedTimesOf(each), ...datedTimesOf(other)),
    );
  });
}

/** Where the manager sets the schedule, work without one can be accepted only by who may set it too. */
export const mayAccept = (sja: SJAModel, managerScheduled: JobInfo['SchedulingMode'][]) =>
  !managerScheduled.includes(sja.get('JobInfo')?.get('SchedulingMode')) ||
  UserModel.HasPermission('OverrideMgrWhenDateTime') ||
  Boolean(sja.get('BeginDate') && sja.get('BeginTime'));
