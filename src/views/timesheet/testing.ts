import dayjs from 'dayjs';
import type { SummaryDay, SummaryWeek, Totals } from './totals';

const NOTHING: Totals = {
  PlannedDuration: 0,
  WorkDuration: 0,
  TravelDuration: 0,
  AdminDuration: 0,
  TotalDuration: 0,
  Miles: 0,
  Mileage: 0,
  OtherPay: 0,
  PiecePay: 0,
  ProjectPay: 0,
  ApproveableCount: 0,
  ApprovedCount: 0,
  SubmittedCount: 0,
  SubmittedApprovedCount: 0,
};

/** An hour of work in all; on its days as many minutes as days have gone by. */
export function timesheetWeek(firstDay: string, week: Partial<Totals> = {}, day: Partial<Totals> = {}): SummaryWeek {
  const days = Array.from({ length: 7 }, (_, index): SummaryDay => {
    const Day = dayjs(firstDay).add(index, 'day').format('YYYY-MM-DDTHH:mm:ss');
    return { ...NOTHING, TotalDuration: index, Day, ...day };
  });
  return { ...NOTHING, TotalDuration: 60, ...week, TimeSheetSummaryDays: days };
}
