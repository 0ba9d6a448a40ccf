import {
  type Assignment,
  type AssignmentStatus,
  assignments,
  type Break,
  NO_REASON,
  resetWork,
  schedule,
} from '../data/assignments.ts';
import { addPdf } from '../data/files.ts';
import { jobs } from '../data/jobs.ts';
import { addVisit } from '../data/new-visits.ts';
import { hasAuthority, requireAuthority } from '../data/permissions.ts';
import { priorityDays } from '../data/priority-days.ts';
import { storeJobs } from '../data/store-jobs.ts';
import { stores } from '../data/stores.ts';
import type { World } from '../data/world.ts';
import { type LocalTime, type Span, shown, spanOf } from '../local-time.ts';
import { error, needsJustification, type SaveRequest, save, type ValidationMessage, warning } from '../saving.ts';
import type { Call, Service } from '../service.ts';
import { assignmentRecord } from '../views/assignment.ts';
import { breaksOf } from './call-report-save.ts';

interface SentAssignment extends SaveRequest, Span {
  DeleteMe?: boolean;
  Status: AssignmentStatus;
  StatusReasonNo?: number | string;
  StatusReason?: string;
  EmployeeNo?: number | null;
  EmployeeInfo?: { PK?: number } | null;
  JobInfo?: { PK: number };
  StoreInfo?: { PK: number };
  BreakTimes?: Break[];
}

/** Whether the job may be done on the day, and whether it should. */
function dayMessages(world: World, jobNo: number, day: LocalTime, today: LocalTime): ValidationMessage[] {
  const { EarliestBeginDate, LatestEndDate } = jobs(world).need(jobNo);
  if (!day) return [];
  if (day < EarliestBeginDate || day > LatestEndDate) {
    const window = `${shown(EarliestBeginDate, 'M/D/YYYY')} to ${shown(LatestEndDate, 'M/D/YYYY')}`;
    return [error(`This job can only be done from ${window}.`)];
  }
  const preferred = priorityDays(jobNo, today);
  if (!preferred.length || preferred.some(({ PriorityDate }) => PriorityDate === day)) return [];
  return [
    needsJustification('Override Scheduled Date', 'The chosen day is not one of the preferred days of this job.'),
  ];
}

function createAssignment({ world, body, user, now }: Call<SentAssignment>) {
  const JobNo = Number(body.JobInfo?.PK);
  const { PK: StoreNo } = stores(world).need(Number(body.StoreInfo?.PK));
  const times = spanOf(body);
  return save(body, dayMessages(world, JobNo, times.BeginDate, now), () => {
    const assignment = addVisit(world, JobNo, StoreNo, Number(body.EmployeeInfo?.PK) || user.EmployeeNo);
    schedule(assignment, times);
    assignment.Status = body.Status;
    return { StoreJobNo: assignment.StoreJobNo, TimeNo: assignment.PK };
  });
}

function changeAssignment({ world, body, now }: Call<SentAssignment>, assignment: Assignment) {
  const times = spanOf(body);
  const isMoved = times.BeginDate !== assignment.BeginDate || times.BeginTime !== assignment.BeginTime;
  const { JobNo } = storeJobs(world).need(assignment.StoreJobNo);
  const messages = isMoved ? dayMessages(world, JobNo, times.BeginDate, now) : [];
  return save(body, messages, () => {
    if (isMoved) schedule(assignment, times);
    assignment.BreakTimes = breaksOf(world, times.BeginTime, body.BreakTimes);
    assignment.Status = body.Status;
    assignment.StatusReasonNo = Number(body.StatusReasonNo ?? NO_REASON);
    assignment.StatusReason = body.StatusReason ?? '';
    if (!body.EmployeeNo) assignment.EmployeeNo = null;
    return {};
  });
}

const needed = (call: Call) => assignments(call.world).need(call.number('assignment'));

export default function assignmentFamily(service: Service) {
  service.get('time/assignment/:assignment', call => assignmentRecord(call, needed(call)));

  service.get('time/assignmentwithpunch/:assignment', call => assignmentRecord(call, needed(call)));

  service.put<SentAssignment>('time/assignment/:assignment', call => {
    if (call.number('assignment') === 0) return createAssignment(call);
    const assignment = needed(call);
    requireAuthority(call.user, assignment.EmployeeNo);
    if (!call.body.DeleteMe) return changeAssignment(call, assignment);
    return save(call.body, [], () => {
      assignments(call.world).delete(assignment.PK);
      return {};
    });
  });

  service.post<SentAssignment>('time/assignment/', createAssignment);

  /** The body is whether the user has confirmed the warnings. */
  service.post<boolean>('skipdeny/:assignment', call =>
    save({ IgnoreWarnings: call.body }, [], () => {
      needed(call).Status = 'Skip Denied';
      return {};
    }),
  );

  service.post<boolean>('resetasignment/:assignment', call =>
    save({ IgnoreWarnings: call.body }, [warning('The recorded work time will be removed.')], () => {
      resetWork(needed(call));
      return {};
    }),
  );

  service.get('securitycheckassignment/:assignment', call => hasAuthority(call.user, needed(call).EmployeeNo));

  service.get('hasincrementaltasks/:storeJob/:assignment', call => {
    const { world } = call;
    const { PK, parentNo } = needed(call);
    const parent = assignments(world).need(parentNo ?? PK);
    return {
      HasIncrementalTasks: assignments(world).where(other => other.parentNo === PK).length > 0,
      IsIncrementalTask: parentNo !== null,
      ParentStoreJobNo: parent.StoreJobNo,
      ParentStoreJobAssignmentNo: parent.PK,
    };
  });

  service.post('auditedassignment/:assignment', call => ({ PK: needed(call).auditedNo }));

  service.get('printablesurvey/:assignment', call => {
    const { StoreJobNo, PK } = needed(call);
    const { JobNo, StoreNo } = storeJobs(call.world).need(StoreJobNo);
    const { bytes, type } = addPdf(call.world, `Call-report-${PK}.pdf`, jobs(call.world).need(JobNo).JobDescription, [
      stores(call.world).need(StoreNo).LongName,
      `Call report ${StoreJobNo}`,
    ]);
    return call.file(bytes, type);
  });
}
