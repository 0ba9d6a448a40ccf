import { assignments } from '../data/assignments.ts';
import { employees, nameFirst } from '../data/employees.ts';
import { files } from '../data/files.ts';
import { incrementalTasks } from '../data/incremental-tasks.ts';
import { hasAuthority, requirePermission } from '../data/permissions.ts';
import type { QandA } from '../data/questions.ts';
import { justificationReasons, statusReasons } from '../data/reasons.ts';
import { storeJobs } from '../data/store-jobs.ts';
import { surveyLocks } from '../data/survey-locks.ts';
import { storeAnswers, surveyOf } from '../data/surveys.ts';
import { Refusal } from '../refusal.ts';
import { error, refused, saved } from '../saving.ts';
import { type Call, collection, type Service } from '../service.ts';
import { callReport, documentsOf, editorOf, incrementalSurvey, surveyRecord } from '../views/call-report.ts';
import { type SentCallReport, saveCallReport } from './call-report-save.ts';

const neededStoreJob = (call: Call) => storeJobs(call.world).need(call.number('storeJob'));
const neededAssignment = (call: Call) => assignments(call.world).need(call.number('assignment'));

const reportOfAssignment = (call: Call) =>
  callReport(call, storeJobs(call.world).need(neededAssignment(call).StoreJobNo));

function lockSurvey(call: Call) {
  const { world, user } = call;
  const editor = editorOf(call, neededStoreJob(call).StoreJobNo);
  if (!editor.EditedByOther) {
    const employee = employees(world).get(user.EmployeeNo);
    surveyLocks(world).add({
      StoreJobNo: call.number('storeJob'),
      RDUserNo: user.RDUserNo,
      editor: employee ? nameFirst(employee) : user.name,
    });
  }
  return editor;
}

export default function callReports(service: Service) {
  service.get('checkcallreport/:assignment', call => {
    const { StoreJobNo, EmployeeNo } = neededAssignment(call);
    if (!hasAuthority(call.user, EmployeeNo)) throw new Refusal(403, 'This call report belongs to another employee.');
    return { StoreJobNo };
  });

  service.get('callreports/:storeJob', call => callReport(call, neededStoreJob(call)));
  service.put<SentCallReport>('callreports/:storeJob', saveCallReport);
  service.get('callreportsbyassignment/:assignment', reportOfAssignment);

  /** The latest end of the employee's other work: nothing may be started before it. */
  service.get('time/assignment/:assignment/lastallowedstartstop/', call => {
    const { PK, EmployeeNo } = neededAssignment(call);
    const ends = assignments(call.world)
      .where(other => other.PK !== PK && other.EmployeeNo === EmployeeNo && other.Status === 'Completed')
      .map(({ EndTime }) => EndTime);
    return { ReturnValue: ends.sort().at(-1) ?? null };
  });

  service.get('incrementalcallreportsurveysbystorejobassignment/:assignment', call => {
    const tasks = incrementalTasks(call.world).where(task => task.assignmentNo === call.number('assignment'));
    return collection(tasks.map(task => incrementalSurvey(call.world, task)));
  });

  service.get('statusreasons/', call => {
    const isForTasks = call.query('incrementaltask') === '1';
    return collection(statusReasons.filter(reason => reason.isForTasks === isForTasks));
  });

  service.get('justificationreasons/', call => {
    const withInactive = call.query('includeinactivereasons') === 'true';
    return collection(
      justificationReasons.filter(
        reason => reason.JustificationType === call.query('justificationtype') && (reason.Active || withInactive),
      ),
    );
  });

  service.get('callreports/:storeJob/documents', call => collection(documentsOf(call.world, neededStoreJob(call))));

  for (const path of ['docbytes', 'jobinstructiondocbytes'])
    service.get(`${path}/:file`, call => {
      const { bytes, type } = files(call.world).need(call.number('file'));
      return call.file(bytes, type);
    });

  service.get('callreportsurveylockbystorejob/:storeJob', lockSurvey);

  service.post('callreportsurveyunlockbystorejob/:storeJob', call => {
    requirePermission(call.user, 'Survey_Allow_QandAEditLock');
    surveyLocks(call.world).delete(call.number('storeJob'));
    return saved();
  });

  service.post('/svc/wendlecore.svc/locks/release/', ({ world, user }) => {
    for (const lock of surveyLocks(world).where(({ RDUserNo }) => RDUserNo === user.RDUserNo))
      surveyLocks(world).delete(lock.StoreJobNo);
  });

  service.put<{ QandA: QandA[] }>('surveys/:storeJob', call => {
    const { StoreJobNo } = neededStoreJob(call);
    const { EditedByOther, EditorInfo } = editorOf(call, StoreJobNo);
    if (EditedByOther) return refused([error(EditorInfo)], { ResultingSurvey: surveyRecord(call, StoreJobNo) });
    storeAnswers(call.world, surveyOf(call.world, StoreJobNo), call.body.QandA);
    return saved();
  });
}
