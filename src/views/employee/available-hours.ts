import { DAYS_A_WEEK, MINUTES_A_DAY, readPeriods, type Span, type WorkSchedule } from '../../models/work-schedule';
import { LocalizedStrings } from '../../nls/localized-strings';

/** Written alike in every language, as the times of the web service's own texts are. */
function writeTime(minute: number) {
  const hour = Math.floor(minute / 60) % 24;
  return `${hour % 12 || 12}:${String(minute % 60).padStart(2, '0')} ${hour < 12 ? 'AM' : 'PM'}`;
}

function freeSpans(day: number, periods: readonly Span[]): Span[] {
  const free: Span[] = [];
  const midnight = (day + 1) * MINUTES_A_DAY;
  let begin = day * MINUTES_A_DAY;
  for (const period of periods) {
    if (period.begin > begin) free.push({ begin, end: Math.min(period.begin, midnight) });
    begin = Math.max(begin, period.end);
    if (begin >= midnight) return free;
  }
  return [...free, { begin, end: midnight }];
}

function describe(free: readonly Span[]) {
  if (!free.length) return LocalizedStrings.MobileClient_Views.Availability_None;
  const [{ begin, end }] = free;
  if (end - begin === MINUTES_A_DAY) return LocalizedStrings.MobileClient_Views.Availability_AllDay;
  return free.map(span => `${writeTime(span.begin)} - ${writeTime(span.end)}`).join(', ');
}

/** What an employee's week leaves free, for each day from Sunday on. */
export function availableHours(schedule: WorkSchedule) {
  const periods = readPeriods(schedule).sort((one, other) => one.begin - other.begin);
  return Array.from({ length: DAYS_A_WEEK }, (_, day) => describe(freeSpans(day, periods)));
}
