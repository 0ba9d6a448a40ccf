import { type Employee, employees } from '../data/employees.ts';
import { requireAuthority, requirePermission } from '../data/permissions.ts';
import type { WeeklyPeriod } from '../data/weekly-periods.ts';
import { schedulesOf, type WorkSchedule, workSchedules } from '../data/work-schedules.ts';
import type { World } from '../data/world.ts';
import { localTime } from '../local-time.ts';
import { type SaveRequest, save } from '../saving.ts';
import type { Call, Service } from '../service.ts';
import { employeeRecord } from '../views/employee.ts';
import { scheduleRecord } from '../views/work-schedule.ts';

interface SentEmployee extends SaveRequest {
  EmployeeStandardMinutes?: number | null;
  MaxTravelDistance?: number | string | null;
  GeoLocOptInDateTime?: string | null;
}

interface SentSchedule {
  PK?: number | null;
  EmployeeNo: number;
  BeginDate?: string | null;
  EndDate?: string | null;
  BlackOuts?: (Omit<WeeklyPeriod, 'PK'> & { PK?: number | null })[];
}

const numberOrNull = (sent?: number | string | null) => (sent || sent === 0 ? Number(sent) : null);

function saveEmployee({ body }: Call<SentEmployee>, employee: Employee) {
  return save(body, [], () => {
    employee.standardMinutes = numberOrNull(body.EmployeeStandardMinutes);
    employee.MaxTravelDistance = numberOrNull(body.MaxTravelDistance);
    employee.optedInAt = localTime(body.GeoLocOptInDateTime);
    return {};
  });
}

function storeSchedule(world: World, sent: SentSchedule) {
  const known = workSchedules(world).get(Number(sent.PK));
  const periods = (sent.BlackOuts ?? []).map(({ PK, BeginDay, EndDay, BeginTime, EndTime }) => ({
    PK: PK || world.newKey(),
    BeginDay: Number(BeginDay),
    EndDay: Number(EndDay),
    BeginTime: localTime(BeginTime),
    EndTime: localTime(EndTime),
  }));
  if (!known && (!sent.BeginDate || !periods.length)) return;
  const schedule: WorkSchedule = {
    PK: known?.PK ?? world.newKey(),
    EmployeeNo: Number(sent.EmployeeNo),
    BeginDate: localTime(sent.BeginDate) || (known?.BeginDate ?? ''),
    EndDate: localTime(sent.EndDate),
    periods,
  };
  workSchedules(world).add(schedule);
}

export default function employeeFamily(service: Service) {
  const show = (call: Call, employeeNo: number) => {
    requireAuthority(call.user, employeeNo);
    return employeeRecord(call.world, employees(call.world).need(employeeNo));
  };
  service.get('employee/profile/', call => show(call, call.user.EmployeeNo));
  service.get('employee/profile/:employee', call => show(call, call.number('employee')));

  service.put<SentEmployee>('employee/profile/:employee', call => {
    const employee = employees(call.world).need(call.number('employee'));
    requireAuthority(call.user, employee.PK);
    return saveEmployee(call, employee);
  });

  service.get('employee/workschedule/:employee', ({ world, user, now, number }) => {
    const employeeNo = number('employee');
    requireAuthority(user, employeeNo);
    const { current, future } = schedulesOf(workSchedules(world).values(), employeeNo, now);
    return {
      CurrentWorkSchedule: scheduleRecord(employeeNo, current),
      FutureWorkSchedule: scheduleRecord(employeeNo, future),
    };
  });

  service.put<{ currentemployeeworkschedule: SentSchedule; futureemployeeworkschedule: SentSchedule }>(
    'saveemployeeworkschedule/',
    ({ world, user, body }) => {
      requirePermission(user, 'Edit_Schedule_Availability');
      for (const sent of [body.currentemployeeworkschedule, body.futureemployeeworkschedule]) {
        if (!sent) continue;
        requireAuthority(user, Number(sent.EmployeeNo));
        storeSchedule(world, sent);
      }
    },
  );

  service.post('employee/deletefutureworkschedule/:schedule', ({ world, user, number }) => {
    const schedule = workSchedules(world).get(number('schedule'));
    if (!schedule) return;
    requireAuthority(user, schedule.EmployeeNo);
    workSchedules(world).delete(schedule.PK);
  });
}
