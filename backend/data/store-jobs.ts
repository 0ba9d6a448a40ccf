import type { LocalTime } from '../local-time.ts';
import { visits } from './visits.ts';
import { table } from './world.ts';

/** One job at one store: what a call report is about. */
export interface StoreJob {
  StoreJobNo: number;
  JobNo: number;
  StoreNo: number;
  AuditScore: number | null;
  /** The store manager has signed the assembly work. */
  HasManagerSignature: boolean;
  InvoiceDate: LocalTime;
}

export const storeJobs = table<StoreJob>(
  'Call report',
  storeJob => storeJob.StoreJobNo,
  world =>
    [...visits(world).values()].map(({ StoreJobNo, JobNo, StoreNo, assembly }) => ({
      StoreJobNo,
      JobNo,
      StoreNo,
      AuditScore: null,
      HasManagerSignature: assembly === 'signed' || assembly === 'billed',
      InvoiceDate: '',
    })),
);
