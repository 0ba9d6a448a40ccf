import { at, dayOf, type LocalTime, plusDays, weekday } from '../local-time.ts';

/** A time of the week, every week, in which an employee cannot work. Of the times only the time of day counts. */
export interface WeeklyPeriod {
  PK: number;
  /** 1 is Sunday. */
  BeginDay: number;
  EndDay: number;
  BeginTime: LocalTime;
  EndTime: LocalTime;
}

export interface Period {
  from: LocalTime;
  /** The first moment that no longer belongs to it. */
  until: LocalTime;
}

const DAYS_OF_A_WEEK = 7;

function occurrenceOn(day: LocalTime, { BeginDay, EndDay, BeginTime, EndTime }: WeeklyPeriod): Period {
  const from = at(day, BeginTime);
  const end = at(plusDays(day, (EndDay - BeginDay + DAYS_OF_A_WEEK) % DAYS_OF_A_WEEK), EndTime);
  return { from, until: end > from ? end : plusDays(end, DAYS_OF_A_WEEK) };
}

export function occurrencesOf(weekly: WeeklyPeriod, { from, until }: Period): Period[] {
  const found: Period[] = [];
  for (let day = dayOf(from); day < until; day = plusDays(day, 1))
    if (weekday(day) + 1 === weekly.BeginDay) found.push(occurrenceOn(day, weekly));
  return found;
}

export const overlap = (one: Period, other: Period) => one.from < other.until && other.from < one.until;
