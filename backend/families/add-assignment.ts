import { assignments } from '../data/assignments.ts';
import { employees } from '../data/employees.ts';
import { jobs } from '../data/jobs.ts';
import { addVisit, isEligible } from '../data/new-visits.ts';
import { milesBetween } from '../data/places.ts';
import { type Store, stores } from '../data/stores.ts';
import type { World } from '../data/world.ts';
import { at, dayOf, localTime } from '../local-time.ts';
import type { Service } from '../service.ts';
import { jobInfo, storeRow } from '../views/people-and-places.ts';

const MOST_STORES = 100;
const MOST_VISITS = 10;
const FIRST_BEGIN = '09:00';
/** These come into being by themselves or by an audit. */
const NOT_ADDED = ['IncrementalTask', 'MgrAudit'];

/** The stores that somebody can reach, all of them when nobody is named. */
function storesFor(world: World, employeeNo: number, jobNo: number): Store[] {
  const employee = employees(world).get(employeeNo);
  const reach = employee?.MaxTravelDistance ?? Number.POSITIVE_INFINITY;
  return stores(world).where(
    store => (!employee || milesBetween(employee.home, store.Address) <= reach) && (!jobNo || isEligible(jobNo, store)),
  );
}

export default function addAssignment(service: Service) {
  // The real service prepares and clears its working data; nothing of the kind is needed here.
  service.post('addassignment/', () => {});
  service.post('disposeAddAssignmentData/', () => {});

  service.post<{ storenos?: number[] }>('addassignment/getjobs/', ({ world, body }) => {
    const chosen = (body.storenos ?? []).map(storeNo => stores(world).need(Number(storeNo)));
    const offered = jobs(world).where(
      job => !NOT_ADDED.includes(job.SchedulingMode) && chosen.every(store => isEligible(job.PK, store)),
    );
    return { MobileJobRows: offered.map(({ PK }) => jobInfo(world, PK)) };
  });

  service.post<{ Filter: string; JobNo: number | string; EmployeeNo: number | string }>(
    'addassignment/getstores/',
    ({ world, body }) => {
      const typed = body.Filter.toLowerCase();
      const found = storesFor(world, Number(body.EmployeeNo), Number(body.JobNo)).filter(({ PK, LongName, Address }) =>
        [String(PK), LongName, Address.City].some(text => text.toLowerCase().includes(typed)),
      );
      const rows = found.slice(0, MOST_STORES);
      return { MobileStoreRows: rows.map(storeRow), ReturnedStoreRows: rows.length, TotalStoreRows: found.length };
    },
  );

  service.post<{ pastedIDs: string[]; jobNo: number | null; employeeNo: number | null }>(
    'addassignment/getpastedtdlinxids/',
    ({ world, body }) => ({
      MobileStoreRows: storesFor(world, Number(body.employeeNo), Number(body.jobNo))
        .filter(({ TDLinxID }) => body.pastedIDs.includes(TDLinxID))
        .map(storeRow),
    }),
  );

  service.post<{ jobNo: number; storeNos: number[] }>('addassignment/filterstoresbyjob/', ({ world, body }) => ({
    StoreRows: body.storeNos.filter(storeNo => isEligible(Number(body.jobNo), stores(world).need(Number(storeNo)))),
  }));

  service.post<{ storepks: number[]; numvisits: number | string; jobno: number }>(
    'addassignment/unscheduledassignments/',
    ({ world, user, body }) => {
      const visits = Math.min(Number(body.numvisits), MOST_VISITS);
      for (const storeNo of body.storepks)
        for (let visit = 0; visit < visits; visit++)
          addVisit(world, Number(body.jobno), Number(storeNo), user.EmployeeNo);
    },
  );

  /** As soon as the employee has nothing else to do on that day. */
  service.post<{ begindatetime: string; employeeno: number }>('begintimebyjob/', ({ world, body }) => {
    const day = dayOf(localTime(body.begindatetime));
    const ends = assignments(world)
      .where(({ EmployeeNo, BeginDate }) => EmployeeNo === Number(body.employeeno) && BeginDate === day)
      .map(({ EndTime }) => EndTime);
    const end = ends.sort().at(-1);
    return { ReturnValue: end?.startsWith(day.slice(0, 10)) ? end : at(day, FIRST_BEGIN) };
  });
}
