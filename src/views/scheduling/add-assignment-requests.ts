import { path } from '../../lib/address';
import type { JobInfoModel } from '../../models/information';
import { UserModel } from '../../models/user';
import type { AskOptions } from '../../services/ask';
import type { LatestRequest } from '../../services/latest-request';
import { callService } from '../../services/web-service';

/** Whoever plans work here plans it for themselves. */
export const ownNumber = () => UserModel.get('Employee')?.id as number;

/** What a new assignment takes over from its job. */
export interface JobSummary {
  TeamNo: number;
  Activity: string;
}

export const failure = (step: string, whatHappened: string): AskOptions => ({
  objectName: `Assignment (${step})`,
  whatHappened,
});

/** What the user does on that day. */
export const fetchDay = (begindatetime: string) =>
  callService('POST', 'rescheduletimecollection/', { body: { begindatetime, employeeno: ownNumber() } });

export const fetchJob = (turn: LatestRequest, job: JobInfoModel) =>
  turn.ask(() => job.fetch(), failure('btnSelectedJob', 'An error occurred while Selecting Job.'));

/** The numbers of those stores where the job is done. */
export const filterStores = (turn: LatestRequest, jobNo: number, storeNos: number[]) =>
  turn.ask(
    async () => {
      const body = { jobNo, storeNos };
      const reply = await callService('POST', 'addassignment/filterstoresbyjob/', { body });
      return (reply as { StoreRows: number[] }).StoreRows;
    },
    failure('filterStoresByJob', 'An error occurred while filtering Stores for Selected Job.'),
  );

export const fetchSummary = (turn: LatestRequest, jobNo: number) =>
  turn.ask(
    () => callService('GET', path`jobinfolite/${jobNo}`) as Promise<JobSummary>,
    failure('checkStoreandJobSelected', 'An error occurred while checking Store with Job.'),
  );

/** When the user could begin from that day on, if there is such a time. */
export const proposeBegin = (turn: LatestRequest, jobno: number, begindatetime?: string | null) =>
  turn.ask(
    () => {
      const body = { begindatetime, jobno, employeeno: ownNumber() };
      return callService('POST', 'begintimebyjob/', { body }) as Promise<{ ReturnValue: string | null }>;
    },
    failure('GetBeginDateTimeByJob', 'An error occurred while fetching BeginDateTime by Job.'),
  );
