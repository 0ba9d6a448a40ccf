import { workOrderOf } from '../data/assembly-items.ts';
import { assignments } from '../data/assignments.ts';
import { documents } from '../data/documents.ts';
import { type IncrementalTask, incrementalTasks } from '../data/incremental-tasks.ts';
import { jobs } from '../data/jobs.ts';
import { type StoreJob, storeJobs } from '../data/store-jobs.ts';
import { surveyLocks } from '../data/survey-locks.ts';
import { surveyOf } from '../data/surveys.ts';
import type { World } from '../data/world.ts';
import { assignmentRecord, type Viewer } from './assignment.ts';
import { jobInfo, storeInfo } from './people-and-places.ts';

export const isAssembly = (world: World, { JobNo }: StoreJob) =>
  jobs(world).need(JobNo).SystemActivityID === 'Assembly';

export const documentsOf = (world: World, { JobNo }: StoreJob) =>
  documents(world)
    .where(document => document.JobNo === JobNo)
    .map(({ JobNo: _, ...document }) => document);

/** Whether somebody else is answering the questions, and who. */
export function editorOf({ world, user }: Viewer, storeJobNo: number) {
  const lock = surveyLocks(world).get(storeJobNo);
  const EditedByOther = lock !== undefined && lock.RDUserNo !== user.RDUserNo;
  return { EditedByOther, EditorInfo: EditedByOther ? `${lock.editor} is answering these questions.` : '' };
}

export const surveyRecord = (viewer: Viewer, storeJobNo: number) => ({
  ...surveyOf(viewer.world, storeJobNo),
  ...editorOf(viewer, storeJobNo),
});

export function incrementalSurvey(world: World, task: IncrementalTask) {
  const { No: _, assignmentNo, JobNo, ...survey } = task;
  const job = jobs(world).need(JobNo);
  return {
    ...survey,
    SJANoAndJobNo: `${assignmentNo}|${JobNo}`,
    IncrementalJobNo: JobNo,
    IncrementalProjectJobID: job.ID,
    IncrementalProjectJobDescription: job.JobDescription,
    IncrementalJobDuration: job.Duration,
    StoreNo: storeJobs(world).need(task.StoreJobNo).StoreNo,
    PrimaryStoreJobAssignmentNo: assignmentNo,
    ParentStoreJobAssignmentNo: assignmentNo,
  };
}

export function callReport(viewer: Viewer, storeJob: StoreJob) {
  const { world } = viewer;
  const { StoreJobNo, AuditScore, HasManagerSignature, InvoiceDate } = storeJob;
  const job = jobs(world).need(storeJob.JobNo);
  const own = assignments(world).where(assignment => assignment.StoreJobNo === StoreJobNo);
  const audited = own.map(({ auditedNo }) => auditedNo).find(auditedNo => auditedNo !== null);
  return {
    StoreJobNo,
    Assignments: own.map(assignment => assignmentRecord(viewer, assignment, 0)),
    JobInfo: jobInfo(world, storeJob.JobNo),
    StoreInfo: storeInfo(world, storeJob.StoreNo),
    Survey: surveyRecord(viewer, StoreJobNo),
    IncrementalCallReportSurveysToSave: [],
    IncrementalJobNoList: incrementalTasks(world)
      .where(task => task.StoreJobNo === StoreJobNo)
      .map(({ JobNo }) => JobNo),
    ...(audited && { AuditedAssignment: assignmentRecord(viewer, assignments(world).need(audited)), AuditScore }),
    AssemblyItems: workOrderOf(world, StoreJobNo).items,
    AssemblyItemRequests: [],
    HasManagerSignature,
    QandAVisible: true,
    QALocked: own.some(({ Locked }) => Locked),
    OverrideQALocked: viewer.user.role === 'manager',
    EvidenceRequired: job.EvidenceRequired,
    EvidenceAllowed: job.EvidenceAllowed,
    DocumentCount: documentsOf(world, storeJob).length,
    InvoiceDate,
  };
}
