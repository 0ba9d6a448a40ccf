import { type Assignment, assignments, resetWork, schedule } from '../data/assignments.ts';
import { candidatesFor, hasSkill, plannedPeriod } from '../data/candidates.ts';
import { employees, nameFirst } from '../data/employees.ts';
import { jobs } from '../data/jobs.ts';
import { addVisit } from '../data/new-visits.ts';
import { requirePermission } from '../data/permissions.ts';
import { priorityDays } from '../data/priority-days.ts';
import { storeJobs } from '../data/store-jobs.ts';
import type { World } from '../data/world.ts';
import { at, dayOf, localTime, plusDays, plusMinutes } from '../local-time.ts';
import { type SaveRequest, save, warning } from '../saving.ts';
import { type Call, collection, type Service } from '../service.ts';
import { assignmentRecord } from '../views/assignment.ts';
import { timesOf } from '../views/calendar.ts';

interface CandidateRequest {
  StoreJobAssignmentNo: number;
  BeginDateTime: string | null;
  Duration: number;
  DistanceFromStore: string | number;
  RankingCap: string | number;
  TeamDistrictFilter: string | number;
  ActiveEmployeesOnly: boolean;
  AvailableEmployeesOnly: boolean;
  CheckSkills: boolean;
}

interface Reassignment extends SaveRequest {
  CandidateEmployeeNo: number;
  SkipApprove: boolean;
  SkipApproveStatusReasonNo?: string | null;
  SkipApproveStatusReason?: string | null;
}

const needed = (call: Call) => assignments(call.world).need(call.number('assignment'));
const jobNoOf = (world: World, { StoreJobNo }: Assignment) => storeJobs(world).need(StoreJobNo).JobNo;

function rankedCandidates({ world, now, body }: Call<CandidateRequest>) {
  const assignment = assignments(world).need(Number(body.StoreJobAssignmentNo));
  const begin = localTime(body.BeginDateTime) || now;
  const limitOf = (sent: string | number) => Number(sent) || Number.POSITIVE_INFINITY;
  return candidatesFor(world, assignment, plannedPeriod(begin, plusMinutes(begin, Number(body.Duration))))
    .filter(
      ({ employee, ConflictText, Distance, SkillPercentage, EmployeeTeamRelationship }) =>
        (employee.active || !body.ActiveEmployeesOnly) &&
        (!ConflictText || !body.AvailableEmployeesOnly) &&
        (SkillPercentage > 0 || !body.CheckSkills) &&
        EmployeeTeamRelationship >= Number(body.TeamDistrictFilter) &&
        Distance <= limitOf(body.DistanceFromStore),
    )
    .sort(
      (one, other) => other.EmployeeTeamRelationship - one.EmployeeTeamRelationship || one.Distance - other.Distance,
    )
    .slice(0, limitOf(body.RankingCap))
    .map(({ employee: _, ...candidate }) => candidate);
}

/** An employee whose skip is approved keeps that record, and the work goes on as another one. */
function takeOver(world: World, assignment: Assignment, request: Reassignment): Assignment {
  if (!request.SkipApprove) return assignment;
  assignment.Status = 'Skip Approved';
  assignment.StatusReasonNo = Number(request.SkipApproveStatusReasonNo);
  assignment.StatusReason = request.SkipApproveStatusReason ?? '';
  const { JobNo, StoreNo } = storeJobs(world).need(assignment.StoreJobNo);
  const next = addVisit(world, JobNo, StoreNo, null);
  schedule(next, assignment);
  return next;
}

function reassign(call: Call<Reassignment>) {
  const { world, user, body } = call;
  requirePermission(user, 'Reassign');
  const assignment = needed(call);
  const employee = employees(world).get(Number(body.CandidateEmployeeNo));
  const isUnable = employee && !hasSkill(world, employee.PK, jobNoOf(world, assignment));
  const messages = isUnable ? [warning(`${nameFirst(employee)} lacks a skill that this job needs.`)] : [];
  return save(body, messages, () => {
    const given = takeOver(world, assignment, body);
    resetWork(given);
    given.EmployeeNo = employee?.PK ?? null;
    given.Status = employee && given.BeginDate ? 'Scheduled' : 'Projected';
    return {};
  });
}

/** Other work of the same employee at the same store that could be done on the same way. */
function sameStoreWork(world: World, { PK, StoreJobNo, EmployeeNo, BeginDate }: Assignment) {
  const { StoreNo } = storeJobs(world).need(StoreJobNo);
  return assignments(world).where(
    other =>
      other.PK !== PK &&
      other.EmployeeNo === EmployeeNo &&
      other.BeginDate !== BeginDate &&
      ['Scheduled', 'Projected'].includes(other.Status) &&
      storeJobs(world).need(other.StoreJobNo).StoreNo === StoreNo,
  );
}

function addAudits(service: Service) {
  service.get('assignmentreview/auditjobs/:assignment', ({ world }) =>
    collection(
      jobs(world)
        .where(({ SchedulingMode }) => SchedulingMode === 'MgrAudit')
        .map(({ PK, JobDescription }) => ({ PK, JobDescription })),
    ),
  );

  service.get('assignmentreview/auditingassignments/:assignment', call => {
    const audits = assignments(call.world).where(({ auditedNo }) => auditedNo === call.number('assignment'));
    return collection(audits.map(audit => assignmentRecord(call, audit)));
  });

  service.put('assignmentreview/createauditingassignment/:assignment/:job', call => {
    const { PK, StoreJobNo } = needed(call);
    const { StoreNo } = storeJobs(call.world).need(StoreJobNo);
    addVisit(call.world, call.number('job'), StoreNo, call.user.EmployeeNo).auditedNo = PK;
  });
}

export default function scheduling(service: Service) {
  addAudits(service);

  service.post<{ begindatetime: string; sjano: string }>('rescheduledata/', call => {
    const { world, now, body } = call;
    const assignment = assignments(world).need(Number(body.sjano));
    const audited = assignments(world).get(assignment.auditedNo ?? 0);
    const from = dayOf(localTime(body.begindatetime)) || dayOf(now);
    return {
      Assignment: assignmentRecord(call, assignment),
      JobPriorityScheduleResult: {
        PrioritySchedule: { Days: priorityDays(jobNoOf(world, assignment), now).map(Value => ({ Value })) },
      },
      SourceTimes: assignment.EmployeeNo
        ? timesOf(call, assignment.EmployeeNo, { from, until: plusDays(from, 1) })
        : [],
      AuditedAssignment: audited ? assignmentRecord(call, audited) : null,
      BeginDateTime: assignment.BeginDate ? '' : at(from, '09:00'),
    };
  });

  /** True: one is missing. */
  service.post<{ PK: number }>('validateemployeeskills/', ({ world, body }) => {
    const assignment = assignments(world).need(Number(body.PK));
    return assignment.EmployeeNo !== null && !hasSkill(world, assignment.EmployeeNo, jobNoOf(world, assignment));
  });

  service.get('scheduling/samestore/:assignment', call =>
    sameStoreWork(call.world, needed(call)).map(other => assignmentRecord(call, other)),
  );

  /** One after the other, behind the work that was moved. */
  service.post<{ timeno: number; oMobileAssignments: { PK: number }[] }>('scheduling/samestore/', ({ world, body }) => {
    const moved = assignments(world).need(Number(body.timeno));
    let BeginTime = moved.EndTime;
    for (const { PK } of body.oMobileAssignments) {
      const other = assignments(world).need(Number(PK));
      const EndTime = plusMinutes(BeginTime, jobs(world).need(jobNoOf(world, other)).Duration);
      schedule(other, { BeginDate: moved.BeginDate, BeginTime, EndTime });
      other.Status = 'Scheduled';
      BeginTime = EndTime;
    }
    return { SaveSucceeded: true };
  });

  service.post<CandidateRequest>('assignmentcandidates/', call => collection(rankedCandidates(call)));
  service.put<Reassignment>('time/assignment/:assignment/reassign/', reassign);
}
