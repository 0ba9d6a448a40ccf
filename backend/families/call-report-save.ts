import { type AssemblyItem, workOrderOf } from '../data/assembly-items.ts';
import { type AdminTime, type Assignment, assignments, type Break, workMinutes } from '../data/assignments.ts';
import type { CardActivation } from '../data/cards.ts';
import { type IncrementalTask, incrementalTasks } from '../data/incremental-tasks.ts';
import { jobs } from '../data/jobs.ts';
import { requireAuthority } from '../data/permissions.ts';
import { type Punch, samePunch } from '../data/punches.ts';
import type { QandA } from '../data/questions.ts';
import { type StoreJob, storeJobs } from '../data/store-jobs.ts';
import { storeAnswers, surveyOf } from '../data/surveys.ts';
import { users } from '../data/users.ts';
import type { World } from '../data/world.ts';
import { localTime, nextAt, type Span, spanOf } from '../local-time.ts';
import {
  needsJustification,
  openMessages,
  refused,
  type SaveRequest,
  saved,
  type ValidationMessage,
  warning,
} from '../saving.ts';
import type { Call } from '../service.ts';
import { isAssembly, surveyRecord } from '../views/call-report.ts';
import { serialNumberMessages, storeItems } from './assembly-save.ts';

interface SentAssignment extends SaveRequest, Span {
  PK: number;
  OriginalBeginDate?: string;
  OriginalBeginTime?: string;
  OriginalEndTime?: string;
  /** Which of its parts the client has changed; all others may be old. */
  IsDirty?: boolean;
  IsBreakTimesDirty?: boolean;
  IsAdminTimesDirty?: boolean;
  BreakTimes?: Break[];
  AdminTimes?: (AdminTime & Span)[];
  Punches?: Punch[];
  CardActivation?: CardActivation;
  Assy_Amount?: number;
}

type SentTask = Partial<IncrementalTask> & { SJANoAndJobNo: string };

export interface SentCallReport extends SaveRequest {
  Assignments: SentAssignment[];
  Survey?: { QandA?: QandA[] };
  IncrementalCallReportSurveysToSave?: SentTask[];
  AssemblyItems?: AssemblyItem[];
  AuditScore?: number | null;
  InvoiceDate?: string;
}

const LONGEST_WORK = 2;

const isWorkChanged = (sent: SentAssignment) => Boolean(sent.IsDirty || sent.IsBreakTimesDirty);

/** New breaks come with the clients' own negative keys. */
function keyed<Row extends { PK: number }>(world: World, row: Row): Row {
  return Number(row.PK) > 0 ? row : { ...row, PK: world.newKey() };
}

export const breaksOf = (world: World, begin: string, sent: Break[] = []) =>
  (begin ? sent : []).map(pause => {
    const BeginTime = nextAt(begin, localTime(pause.BeginTime));
    return keyed(world, { PK: pause.PK, BeginTime, EndTime: nextAt(BeginTime, localTime(pause.EndTime)) });
  });

/** The clients send back the scheduled times letter for letter unless the user has entered the work. */
const isWorkRecorded = (sent: SentAssignment) =>
  Boolean(sent.BeginDate && sent.BeginTime && sent.EndTime) &&
  (sent.BeginDate !== sent.OriginalBeginDate ||
    sent.BeginTime !== sent.OriginalBeginTime ||
    sent.EndTime !== sent.OriginalEndTime);

/** Assembly work goes on after its times are saved, until the retailer's numbers are known for every item. */
const isOrderOpen = (items: AssemblyItem[]) =>
  !items.length || items.some(({ KeyRec, PurchaseOrderID }) => !KeyRec || !PurchaseOrderID);

function storeWork({ world, now }: Call, assignment: Assignment, sent: SentAssignment, mayComplete: boolean) {
  const work = spanOf(sent);
  if (work.EndTime) {
    Object.assign(assignment, work);
    assignment.BreakTimes = breaksOf(world, work.BeginTime, sent.BreakTimes);
  }
  if (mayComplete && isWorkRecorded(sent)) {
    assignment.Status = 'Completed';
    assignment.CompletedDateTime = now;
  }
  assignment.Assy_Amount = sent.Assy_Amount ?? assignment.Assy_Amount;
  assignment.CardActivation = sent.CardActivation ?? assignment.CardActivation;
  for (const punch of sent.Punches ?? []) {
    if (!assignment.Punches.some(known => samePunch(known, punch))) {
      const Location = { ...punch.Location, PK: punch.Location.PK ?? world.newKey() };
      assignment.Punches.push({ ...punch, PK: punch.PK ?? world.newKey(), Location });
    }
  }
}

function storeAdminTimes(world: World, assignment: Assignment, { AdminTimes = [] }: SentAssignment) {
  assignment.AdminTimes = AdminTimes.map(({ PK, Description = '', ...sent }) =>
    keyed(world, { PK, Description, ...spanOf(sent) }),
  );
}

function workMessages(world: World, job: StoreJob, sent: SentAssignment): ValidationMessage[] {
  if (!isWorkChanged(sent) || !sent.EndTime) return [];
  const about = { SourcePK: sent.PK };
  const work = spanOf(sent);
  const planned = localTime(sent.OriginalBeginDate);
  const minutes = workMinutes({ ...work, BreakTimes: breaksOf(world, work.BeginTime, sent.BreakTimes) });
  const messages: ValidationMessage[] = [];
  if (planned && planned !== work.BeginDate)
    messages.push(needsJustification('Emp Off Schedule', 'The work was done on another day than scheduled.', about));
  if (minutes > LONGEST_WORK * jobs(world).need(job.JobNo).Duration)
    messages.push(warning('The work took more than twice as long as planned.', about));
  return messages;
}

function adminTimeMessages({ world, user }: Call, sent: SentAssignment): ValidationMessage[] {
  const { EmployeeNo } = assignments(world).need(sent.PK);
  if (!sent.IsAdminTimesDirty || EmployeeNo === user.EmployeeNo) return [];
  const text = 'You are changing the admin time of another employee.';
  return [needsJustification("Edit Other Employee's Time", text, { SourcePK: sent.PK })];
}

function storeTask(world: World, sent: SentTask) {
  const task = incrementalTasks(world).where(
    ({ assignmentNo, JobNo }) => `${assignmentNo}|${JobNo}` === sent.SJANoAndJobNo,
  )[0];
  if (!task) return;
  if (sent.QandA) storeAnswers(world, task, sent.QandA);
  task.Status = sent.Status ?? null;
  task.MeetsRequirement = Boolean(sent.MeetsRequirement);
  task.StatusReasonNo = Number(sent.StatusReasonNo) || null;
  task.StatusReason = sent.StatusReason ?? '';
}

/** A required call report is seen to once it was saved. */
function dropRequirement(world: World, assignmentNo: number) {
  for (const user of users(world).values())
    user.requiredAssignments = user.requiredAssignments.filter(required => required !== assignmentNo);
}

export function saveCallReport(call: Call<SentCallReport>) {
  const { world, body } = call;
  const storeJob = storeJobs(world).need(call.number('storeJob'));
  const changed = body.Assignments.filter(sent => isWorkChanged(sent) || sent.IsAdminTimesDirty);
  for (const { PK } of changed) requireAuthority(call.user, assignments(world).need(PK).EmployeeNo);

  const order = workOrderOf(world, storeJob.StoreJobNo);
  const isWorkOrderSent = isAssembly(world, storeJob) && body.AssemblyItems !== undefined;
  const Justifications = [body, ...body.Assignments].flatMap(sent => sent.Justifications ?? []);
  const open = openMessages({ ...body, Justifications }, [
    ...changed.flatMap(sent => [...workMessages(world, storeJob, sent), ...adminTimeMessages(call, sent)]),
    ...(isWorkOrderSent ? serialNumberMessages(body.AssemblyItems ?? []) : []),
  ]);
  const itemsReply = () => (isAssembly(world, storeJob) ? { ResultingAssemblyItems: order.items } : {});
  if (open.length)
    return refused(open, {
      ResultingSurvey: surveyRecord(call, storeJob.StoreJobNo),
      ...(isWorkOrderSent && { ResultingAssemblyItems: body.AssemblyItems }),
    });

  const mayComplete = !isAssembly(world, storeJob) || !isOrderOpen(body.AssemblyItems ?? order.items);
  for (const sent of changed) {
    const assignment = assignments(world).need(sent.PK);
    if (isWorkChanged(sent)) storeWork(call, assignment, sent, mayComplete);
    if (sent.IsAdminTimesDirty) storeAdminTimes(world, assignment, sent);
    dropRequirement(world, sent.PK);
  }
  if (body.Survey?.QandA) storeAnswers(world, surveyOf(world, storeJob.StoreJobNo), body.Survey.QandA);
  for (const task of body.IncrementalCallReportSurveysToSave ?? []) storeTask(world, task);
  if (isWorkOrderSent) storeItems(world, order, body.AssemblyItems ?? []);
  storeJob.AuditScore = Number(body.AuditScore) || storeJob.AuditScore;
  storeJob.InvoiceDate = localTime(body.InvoiceDate) || storeJob.InvoiceDate;
  return saved(itemsReply());
}
