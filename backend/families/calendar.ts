import { assignments } from '../data/assignments.ts';
import { employees, nameFirst } from '../data/employees.ts';
import { featureSettings } from '../data/feature-settings.ts';
import { chosenEmployee, hasAuthority, requirePermission } from '../data/permissions.ts';
import { storeJobs } from '../data/store-jobs.ts';
import type { Period } from '../data/weekly-periods.ts';
import { dayOf, localTime, plusDays, weekday } from '../local-time.ts';
import { type Call, collection, type Service } from '../service.ts';
import { assignmentRecord } from '../views/assignment.ts';
import { isWithin, overdueOf, timesOf, unscheduledOf } from '../views/calendar.ts';

const MOST_RECORDS = Number(featureSettings.Max_CalendarItems_Displayed);
const DAYS_OF_A_WEEK = 7;

const employeeOf = ({ user, query }: Call) => chosenEmployee(user, query('employeeno'));

const periodOf = (call: Call): Period => ({
  from: localTime(call.query('startdate')),
  until: localTime(call.query('enddate')),
});

const dayPeriod = (day: string): Period => ({ from: dayOf(localTime(day)), until: plusDays(dayOf(localTime(day)), 1) });

export default function calendar(service: Service) {
  service.get('calendar/', call => {
    requirePermission(call.user, 'SL_View_MyCalendar');
    const employeeNo = employeeOf(call);
    const period = periodOf(call);
    // The tabs beside the month have no request of their own.
    const overdue = overdueOf(call, employeeNo).filter(record => !isWithin(period)(record));
    const always = [...unscheduledOf(call, employeeNo), ...overdue];
    return [...always, ...timesOf(call, employeeNo, period)].slice(0, MOST_RECORDS);
  });

  service.get('storecalendar/', call => {
    requirePermission(call.user, 'SL_View_StoreCalendar');
    const storeNo = Number(call.query('storeno'));
    return assignments(call.world)
      .where(({ StoreJobNo }) => storeJobs(call.world).need(StoreJobNo).StoreNo === storeNo)
      .map(assignment => assignmentRecord(call, assignment))
      .filter(isWithin(periodOf(call)))
      .slice(0, MOST_RECORDS);
  });

  service.get('time/overdue/', call => collection(overdueOf(call, employeeOf(call))));
  service.get('time/unscheduled/', call => collection(unscheduledOf(call, employeeOf(call))));
  service.get('time/:day', call => collection(timesOf(call, employeeOf(call), dayPeriod(call.text('day')))));

  service.post<{ begindatetime: string; employeeno: number | null }>('rescheduletimecollection/', call => {
    const { begindatetime, employeeno } = call.body;
    return collection(employeeno ? timesOf(call, Number(employeeno), dayPeriod(begindatetime)) : []);
  });

  service.get('employee/allowedtoseeothersforemp/', ({ world, user, query }) => {
    const employee = employees(world).get(Number(query('employeeno')) || user.EmployeeNo);
    return {
      IsAllowedToSeeOtherEmployees: user.role === 'manager',
      EmployeeName: employee ? nameFirst(employee) : '',
    };
  });

  service.get('checkemployee/:employee', call => ({
    HasAuthority: hasAuthority(call.user, call.number('employee')),
  }));

  service.get('emailschedule/:includeCurrentWeek', ({ now, text }) => {
    const weekBegin = plusDays(dayOf(now), -weekday(now));
    const StartDate = plusDays(weekBegin, text('includeCurrentWeek') === '1' ? 0 : DAYS_OF_A_WEEK);
    return { StartDate, EndDate: plusDays(weekBegin, 2 * DAYS_OF_A_WEEK - 1) };
  });

  service.post('savescheduleemail/', () => {});
}
