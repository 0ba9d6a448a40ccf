import { employees } from '../data/employees.ts';
import { absencesOf, isAllDay, type TimeOff, timeOff } from '../data/time-off.ts';
import type { Period } from '../data/weekly-periods.ts';
import { minutesBetween, plusDays, shown } from '../local-time.ts';
import type { Viewer } from './assignment.ts';
import { absence, hourTexts } from './work-schedule.ts';

const WEEK_DAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
const MINUTES_OF_A_DAY = 1440;
const NEVER = { from: '', until: '' };

const blackoutRecord = ({ isApproved: _, ...row }: TimeOff) => ({
  ...row,
  BeginDate: row.BeginDate || null,
  EndDate: row.EndDate || null,
  BeginTime: row.BeginTime || null,
  EndTime: row.EndTime || null,
});

const weekDayName = (day: number | null) => WEEK_DAYS[(day ?? 1) - 1];

function displayTexts(row: TimeOff, { from, until }: Period) {
  if (!from) return { DisplayDate: '', DisplayTime: '', DisplayDuration: '' };
  const allDay = isAllDay(row);
  const texts = hourTexts({ from, until });
  const last = shown(allDay ? plusDays(until, -1) : until, 'M/D/YYYY');
  const days = texts.DisplayDate === last ? last : `${texts.DisplayDate} - ${last}`;
  const DisplayDate = row.BeginDay ? `Every ${weekDayName(row.BeginDay)}` : days;
  if (!allDay) return { ...texts, DisplayDate };
  const length = minutesBetween(from, until) / MINUTES_OF_A_DAY;
  return { DisplayDate, DisplayTime: 'All Day', DisplayDuration: `${length} Day(s)` };
}

function timeOffRecord(row: TimeOff, period: Period) {
  return {
    ...absence(row.PK, period),
    ...displayTexts(row, period),
    Type: 'TimeOff',
    EmployeeNo: row.EmployeeNo,
    TeamNo: row.TeamNo,
    Activity: 'Unavailability',
    Description: row.Reason,
    BitmapName: row.isApproved ? 'IconTimeOffApproved' : 'IconTimeOffRequested',
    BitmapPriorityLevel: 4,
    AllowDelete: row.EmployeeNo !== null,
    BlackOut: blackoutRecord(row),
  };
}

/** One record for the editor, with the week days that it offers. */
export function editedTimeOff(row: TimeOff, now: string) {
  const [period = NEVER] = absencesOf(row, { from: now, until: plusDays(now, WEEK_DAYS.length) });
  return {
    ...timeOffRecord(row, period),
    DaysofWeekList: {
      Items: WEEK_DAYS.map((Description, index) => ({
        DayNo: index + 1,
        Description,
        IsSelected: row.BeginDay === index + 1,
      })),
    },
  };
}

export function timeOffOf({ world }: Viewer, employeeNo: number, period: Period) {
  const teamNo = employees(world).get(employeeNo)?.TeamNo;
  return timeOff(world)
    .where(
      ({ EmployeeNo, TeamNo, CompanyNo }) =>
        EmployeeNo === employeeNo || (EmployeeNo === null && (CompanyNo !== null || TeamNo === teamNo)),
    )
    .flatMap(row => absencesOf(row, period).map(occurrence => timeOffRecord(row, occurrence)));
}
