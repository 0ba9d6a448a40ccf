import { approvals, otherPay } from '../data/pay.ts';
import { chosenEmployee, requireAuthority, requirePermission } from '../data/permissions.ts';
import { dayOf, localTime, plusDays } from '../local-time.ts';
import type { Call, Service } from '../service.ts';
import { weeksOf } from '../views/timesheet.ts';

interface ForEmployee {
  employeeno?: number | string | null;
}

interface Batch extends ForEmployee {
  begindate: string;
  /** Without it a single day is meant. */
  enddate: string | null;
}

function approve({ world, user, body }: Call<Batch>, isApproved: boolean) {
  requirePermission(user, 'Allow_Approve');
  const EmployeeNo = chosenEmployee(user, body.employeeno);
  const first = dayOf(localTime(body.begindate));
  const last = dayOf(localTime(body.enddate)) || first;
  const isMeant = (day: string) => day >= first && day <= last;
  for (const approval of approvals(world).where(row => row.EmployeeNo === EmployeeNo && isMeant(row.day)))
    approvals(world).delete(approval.No);
  if (!isApproved) return;
  for (let day = first; isMeant(day); day = plusDays(day, 1))
    approvals(world).add({ No: world.newKey(), EmployeeNo, day });
}

export default function timesheets(service: Service) {
  service.post<ForEmployee & { startdate: string; enddate: string }>('gettimesheetsummarydatabymonth/', call => {
    const { user, body } = call;
    return weeksOf(call, chosenEmployee(user, body.employeeno), localTime(body.startdate), localTime(body.enddate));
  });

  service.post<{ startdate: string }>('gettimesheetsummarydata/', call => {
    const day = dayOf(localTime(call.body.startdate));
    return weeksOf(call, call.user.EmployeeNo, day, plusDays(day, 1))[0];
  });

  service.post<Batch>('timebatchapprove/', call => approve(call, true));
  service.post<Batch>('timebatchunapprove/', call => approve(call, false));

  service.get('otherpay/:employee/:begin/:end', ({ world, user, number, text }) => {
    const employeeNo = number('employee');
    requireAuthority(user, employeeNo);
    const [from, until] = [localTime(text('begin')), localTime(text('end'))];
    return otherPay(world)
      .where(({ EmployeeNo, ExpenseDate }) => EmployeeNo === employeeNo && ExpenseDate >= from && ExpenseDate <= until)
      .map(({ No: _no, EmployeeNo: _employee, ...item }) => ({
        ...item,
        Amount: item.Quantity * item.Rate,
        Approved: item.PaidDate !== '',
      }));
  });
}
