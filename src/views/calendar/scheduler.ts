import dayjs, { type Dayjs } from 'dayjs';

export type ViewName = 'month' | 'week';

const DAYS_A_WEEK = 7;
const WINDOW_DAYS = 6 * DAYS_A_WEEK;

export const keyOf = (day: Dayjs) => day.format('YYYY-MM-DD');

/** Which days a calendar shows: the whole weeks of the current date's month, or its week alone. */
export class Scheduler {
  readonly date: Dayjs;

  constructor(
    date: Dayjs,
    readonly viewName: ViewName,
    /** Sunday is 0. */
    readonly firstWeekday: number,
  ) {
    this.date = date.startOf('day');
  }

  get days() {
    const isMonth = this.viewName === 'month';
    const begin = isMonth ? this.date.startOf('month') : this.date;
    const before = this.#daysIntoWeek(begin);
    const weeks = Math.ceil((before + (isMonth ? begin.daysInMonth() : 1)) / DAYS_A_WEEK);
    return Array.from({ length: weeks * DAYS_A_WEEK }, (_, index) => begin.add(index - before, 'day'));
  }

  /** Six weeks around the month, which serve its weeks too; at least one day of the month before leads them. */
  get fetchWindow() {
    const lastBefore = this.date.startOf('month').subtract(1, 'day');
    const begin = lastBefore.subtract(this.#daysIntoWeek(lastBefore), 'day');
    return { StartDate: keyOf(begin), EndDate: keyOf(begin.add(WINDOW_DAYS, 'day')) };
  }

  #daysIntoWeek(day: Dayjs) {
    return (day.day() - this.firstWeekday + DAYS_A_WEEK) % DAYS_A_WEEK;
  }
}

/** A date from an address or the store; today for none, or one that cannot be read. */
export function firstDate(text: string | null | undefined, today: Date) {
  const date = dayjs(text || null);
  return date.isValid() ? date : dayjs(today);
}
