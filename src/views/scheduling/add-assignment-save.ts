import { sameKey } from '../../lib/address';
import type { SJAModel } from '../../models/assignment';
import type { StoreJobAssignment } from '../../models/assignment-data';
import { isSameDay, minutesOfDay } from '../../models/clock-time';
import { EmployeeInfoModel } from '../../models/information';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { ask, carryOut } from '../../services/ask';
import { FormatSystemDate } from '../../services/format';
import { callService } from '../../services/web-service';
import { sendChange } from '../common/send-change';
import type { AddassignmentView } from './add-assignment';
import { failure, fetchDay, ownNumber } from './add-assignment-requests';
import { tellOffGrid } from './off-grid';

const reportSave = (kind: string) => reportButton(kind, `${kind} - Save`, `EmployeeNo=${ownNumber()}. `);

/** The assignment as it is to be stored; the page keeps its own, also for another attempt. */
function planned({ sjamodel, jobinfolite, ScheduleFutureWork }: AddassignmentView, EmployeeInfo: EmployeeInfoModel) {
  const record = sjamodel.clone();
  const isScheduled = ScheduleFutureWork && Boolean(record.get('BeginDate')); // else no list would show it
  record.get('JobInfo')?.set('HasSurveyForm', false);
  record.set({
    TeamNo: jobinfolite?.TeamNo,
    Activity: jobinfolite?.Activity,
    PK: 0,
    Status: isScheduled ? 'Scheduled' : 'Projected',
    Lead: true,
    Approvable: false,
    EmployeeInfo,
    SuppressMissingEndTimeError: true,
  });
  if (!isScheduled) record.set({ BeginDate: '', BeginTime: '' });
  record.setEndDateTime();
  return record;
}

/** Whether there is such a visit already, on the same day at the same time. */
async function isPlanned({ attributes: { StoreInfo, JobInfo, BeginDate, BeginTime } }: SJAModel) {
  if (!BeginDate || !BeginTime) return false; // others may wait for a day as well, and none of them is told apart
  const day = (await fetchDay(FormatSystemDate(BeginDate))) as { Collection: Partial<StoreJobAssignment>[] };
  return day.Collection.some(
    other =>
      other.Type === 'Assignment' &&
      isSameDay(other.BeginDate, BeginDate) && // the day's times begin with those of the night before
      sameKey(other.StoreNo, StoreInfo?.id) &&
      sameKey(other.JobNo, JobInfo?.id) &&
      minutesOfDay(other.BeginTime) === minutesOfDay(BeginTime),
  );
}

/** Stores a new visit, unless an attempt whose answer was lost has done so. */
async function store(page: AddassignmentView, record: SJAModel, IgnoreWarnings: boolean) {
  if (page.isUnanswered && (await isPlanned(record))) return {};
  page.isUnanswered = true;
  const reply = await record.save({ IgnoreWarnings });
  page.isUnanswered = false;
  return reply;
}

/** Where the page leads to once it is done. */
export type WayOut = () => void;

const goBack: WayOut = () => application.VUVeruda.back();

/** Stores the one visit; nothing comes when the user has to stay. */
export async function scheduleAssignment(page: AddassignmentView): Promise<WayOut | undefined> {
  reportSave('Schedule Assignment');
  const { BeginTime } = page.sjamodel.attributes;
  if (BeginTime && !page.sjamodel.isTimeIntervalValid(BeginTime)) {
    await tellOffGrid();
    return undefined;
  }
  const employee = new EmployeeInfoModel({ PK: ownNumber() });
  const answer = await ask(
    () => employee.fetch(),
    failure('btnOK_Clicked', 'An error occurred while adding New Assignment.'),
  );
  if (!answer) return undefined;

  const record = planned(page, employee);
  let saved: unknown;
  const isSaved = await sendChange({
    isDoneWhenStored: true,
    isRefusalSilent: true,
    ...failure('saveAssignment', 'An error occurred while Saving Assignment.'),
    record,
    async send(IgnoreWarnings) {
      saved = await store(page, record, IgnoreWarnings);
      return saved;
    },
  });
  if (!isSaved) return undefined;
  if (page.ScheduleFutureWork) return goBack;
  const { StoreJobNo, TimeNo } = saved as { StoreJobNo: number; TimeNo: number };
  const fragment = `#opennewcallreport/${StoreJobNo}/${TimeNo}`;
  // Back leads to the calendar: from this page the same work might be added again.
  return () => application.VUVeruda.navigate(fragment, { trigger: true, replace: true });
}

/** The same for several visits, to be scheduled later. */
export async function createUnscheduledAssignments(page: AddassignmentView) {
  reportSave('Create UnSchedule Assignment');
  const body = { storepks: page.storeNos, numvisits: page.visitPerStore, jobno: page.jobinfo?.id };
  const isCreated = await carryOut(
    () => callService('POST', 'addassignment/unscheduledassignments/', { body, answer: 'text' }),
    {
      objectName: 'AddAssignment createUnscheduledAssignments',
      whatHappened: 'An error occurred while creating the unscheduled assignments.',
    },
  );
  return isCreated ? goBack : undefined;
}
