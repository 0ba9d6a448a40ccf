import { type LocalTime, plusDays, shown, weekday } from '../local-time.ts';
import { JOBS } from './jobs.ts';

const TUESDAY = 2;
const THURSDAY = 4;
const DAYS_AHEAD = 14;

/** Shelves are best reset on the days before the deliveries; other jobs have no preference. */
export function priorityDays(jobNo: number, today: LocalTime) {
  if (jobNo !== JOBS.shelfReset) return [];
  return Array.from({ length: DAYS_AHEAD }, (_, day) => plusDays(today.slice(0, 10), day + 1))
    .filter(day => [TUESDAY, THURSDAY].includes(weekday(day)))
    .map(PriorityDate => ({
      PriorityDate,
      DayOfWeekText: shown(PriorityDate, 'dddd'),
      Description: weekday(PriorityDate) === TUESDAY ? 'Day before the drinks delivery' : 'Quiet day in the store',
    }));
}
