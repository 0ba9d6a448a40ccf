import { assignments } from '../data/assignments.ts';
import { requireAuthority } from '../data/permissions.ts';
import { absencesOf, type TimeOff, timeOff } from '../data/time-off.ts';
import { overlap } from '../data/weekly-periods.ts';
import { dayOf, localTime, plusDays } from '../local-time.ts';
import { error, type SaveRequest, save } from '../saving.ts';
import type { Call, Service } from '../service.ts';
import { assignmentRecord } from '../views/assignment.ts';
import { editedTimeOff } from '../views/time-off.ts';

interface SentBlackout extends SaveRequest {
  PK?: number;
  DeleteMe?: boolean;
  EmployeeNo?: number | string | null;
  BeginDate?: string | null;
  EndDate?: string | null;
  BeginTime?: string | null;
  EndTime?: string | null;
  BeginDay?: number | string | null;
  EndDay?: number | string | null;
  Reason?: string;
}

const DAYS_LOOKED_AHEAD = 90;

const BLANK: TimeOff = {
  PK: 0,
  EmployeeNo: null,
  TeamNo: null,
  CompanyNo: null,
  BeginDate: '',
  EndDate: '',
  BeginTime: '',
  EndTime: '',
  BeginDay: null,
  EndDay: null,
  Reason: '',
  isApproved: false,
};

const stored = (sent: SentBlackout, PK: number): TimeOff => ({
  ...BLANK,
  PK,
  EmployeeNo: Number(sent.EmployeeNo) || null,
  BeginDate: dayOf(localTime(sent.BeginDate)),
  EndDate: dayOf(localTime(sent.EndDate)),
  BeginTime: localTime(sent.BeginTime),
  EndTime: localTime(sent.EndTime),
  BeginDay: Number(sent.BeginDay) || null,
  EndDay: Number(sent.EndDay) || null,
  Reason: sent.Reason ?? '',
});

const nextMonths = (now: string) => ({ from: dayOf(now), until: plusDays(dayOf(now), DAYS_LOOKED_AHEAD) });

/** A single absence may lie outside the months that are looked at. */
const meet = (now: string, one: TimeOff, other: TimeOff) =>
  absencesOf(one, nextMonths(now)).some(first =>
    absencesOf(other, nextMonths(now)).some(second => overlap(first, second)),
  );

function saveBlackout(call: Call<SentBlackout>) {
  const { world, user, now, body } = call;
  const known = timeOff(world).get(Number(body.PK));
  const row = stored(body, known?.PK ?? world.newKey());
  requireAuthority(user, known ? known.EmployeeNo : row.EmployeeNo);
  if (body.DeleteMe)
    return save(body, [], () => {
      timeOff(world).delete(row.PK);
      return {};
    });

  // Days off may well cover what takes place every week.
  const others = timeOff(world).where(
    other =>
      other.PK !== row.PK && other.EmployeeNo === row.EmployeeNo && Boolean(other.BeginDay) === Boolean(row.BeginDay),
  );
  const isTaken = others.some(other => meet(now, row, other));
  return save(body, isTaken ? [error('You are already unavailable during this time.')] : [], () => {
    timeOff(world).add(row);
    return {};
  });
}

export default function timeOffFamily(service: Service) {
  service.get('time/timeoff/:timeOff', ({ world, now, number }) =>
    editedTimeOff(number('timeOff') ? timeOff(world).need(number('timeOff')) : BLANK, now),
  );

  service.put<SentBlackout>('blackout/:blackout', saveBlackout);
  service.post<SentBlackout>('blackout', saveBlackout);

  /** Scheduled work that could not be done; the client offers to ask for skipping it. */
  service.post<{ mobileblackout: SentBlackout }>('overlappingAssignments/', call => {
    const row = stored(call.body.mobileblackout, 0);
    requireAuthority(call.user, row.EmployeeNo);
    const absences = absencesOf(row, nextMonths(call.now));
    const work = assignments(call.world).where(
      ({ EmployeeNo, Status, BeginTime, EndTime }) =>
        EmployeeNo === row.EmployeeNo &&
        Status === 'Scheduled' &&
        absences.some(absence => overlap(absence, { from: BeginTime, until: EndTime })),
    );
    return { OverlappingAssignments: work.map(assignment => assignmentRecord(call, assignment)) };
  });
}
