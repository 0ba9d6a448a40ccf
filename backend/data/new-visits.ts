import { type Assignment, assignments } from './assignments.ts';
import { JOBS, jobs } from './jobs.ts';
import { products } from './products.ts';
import { storeJobs } from './store-jobs.ts';
import { type Store, stores } from './stores.ts';
import { newAssignment } from './visits.ts';
import type { World } from './world.ts';

/** A further visit, without a day as yet. */
export function addVisit(world: World, JobNo: number, StoreNo: number, employeeNo: number | null): Assignment {
  const { StoreJobNo } = storeJobs(world).add({
    StoreJobNo: world.newKey(),
    JobNo: jobs(world).need(JobNo).PK,
    StoreNo: stores(world).need(StoreNo).PK,
    AuditScore: null,
    HasManagerSignature: false,
    InvoiceDate: '',
  });
  return assignments(world).add({ ...newAssignment(world.newKey(), StoreJobNo, '', 0), EmployeeNo: employeeNo });
}

/** Assembly is done where its products are sold, everything else everywhere. */
export const isEligible = (jobNo: number, { RetailerNo }: Store) =>
  jobNo !== JOBS.grillAssembly || products.some(product => product.RetailerNo === RetailerNo);
