import { sameKey } from '../../lib/address';
import type { FailedResponse } from '../../lib/http';
import { SJAModel } from '../../models/assignment';
import type { StoreJobAssignment } from '../../models/assignment-data';
import { isSameDay, minutesOfDay } from '../../models/clock-time';
import { EmployeeInfoModel } from '../../models/information';
import type { SaveReply } from '../../models/save-reply';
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

const isSameWork = ({ attributes: one }: SJAModel, { attributes: other }: SJAModel) =>
  one.StoreInfo?.id === other.StoreInfo?.id && one.JobInfo?.id === other.JobInfo?.id;

const isSameTime = ({ attributes: one }: SJAModel, { attributes: other }: SJAModel) =>
  one.BeginDate === other.BeginDate && one.BeginTime === other.BeginTime;

/** The web service's key of a new visit whose answer was lost; none when it never came, or has no time to be found by. */
async function findArrived({ attributes: { StoreInfo, JobInfo, BeginDate, BeginTime } }: SJAModel) {
  if (!BeginDate || !BeginTime) return undefined;
  const day = (await fetchDay(FormatSystemDate(BeginDate))) as { Collection: Partial<StoreJobAssignment>[] };
  const arrived = day.Collection.find(
    other =>
      other.Type === 'Assignment' &&
      isSameDay(other.BeginDate, BeginDate) && // the day's times begin with those of the night before
      sameKey(other.StoreNo, StoreInfo?.id) &&
      sameKey(other.JobNo, JobInfo?.id) &&
      minutesOfDay(other.BeginTime) === minutesOfDay(BeginTime),
  );
  return arrived?.PK;
}

/** Gives a visit that has come the times that the user has chosen since. */
async function move(PK: number, { attributes }: SJAModel, IgnoreWarnings: boolean) {
  const stored = new SJAModel({ PK });
  await stored.fetch();
  const { BeginDate, BeginTime, Duration, Status, Justifications } = attributes;
  stored.set({ BeginDate, BeginTime, Duration, Status, Justifications, SuppressMissingEndTimeError: true });
  stored.setEndDateTime();
  const reply = (await stored.save({ IgnoreWarnings })) as SaveReply;
  return { ...reply, StoreJobNo: stored.get('StoreJobNo'), TimeNo: PK };
}

/** Stores a new visit, unless an attempt whose answer was lost has done so: then that one is taken. */
async function store(page: AddassignmentView, record: SJAModel, IgnoreWarnings: boolean) {
  const { unanswered: sent } = page;
  if (sent && isSameWork(sent, record)) {
    const found = sent.get('PK');
    const PK = found || (await findArrived(sent));
    if (PK && !found && isSameTime(sent, record)) return {};
    if (PK) {
      sent.set('PK', PK); // whatever becomes of the change, it is no new one any more
      return move(PK, record, IgnoreWarnings);
    }
  }
  if (!record.get('BeginDate')) return createWaiting(page, () => record.save({ IgnoreWarnings }));
  page.unanswered = record;
  const reply = await record.save({ IgnoreWarnings });
  page.unanswered = undefined;
  return reply;
}

/** The user's visits for the chosen job and stores that have no day yet. */
async function fetchWaiting({ storeNos, jobinfo }: AddassignmentView) {
  const unscheduled = (await callService('GET', 'time/unscheduled/')) as { Collection: StoreJobAssignment[] };
  return unscheduled.Collection.filter(
    ({ StoreNo, JobNo }) => sameKey(JobNo, jobinfo?.id) && storeNos.some(storeNo => sameKey(storeNo, StoreNo)),
  );
}

/** Creates visits without a day, unless an attempt whose answer was lost has done so: then the first of them comes. */
async function createWaiting(page: AddassignmentView, create: () => Promise<unknown>) {
  const choice = [page.jobinfo?.id, page.visitPerStore, ...page.storeNos].join();
  const { unansweredWaiting: before } = page;
  const waiting = await fetchWaiting(page).catch((failure: FailedResponse) => {
    if (before || failure.status === 0 || failure.status === 401) throw failure;
    failure.forbiddenResponseHandled = true; // the visits themselves are not refused
    return undefined;
  });
  const created = before?.choice === choice && waiting?.find(({ PK }) => !before.known.includes(PK));
  if (created) return { StoreJobNo: created.StoreJobNo, TimeNo: created.PK };
  page.unansweredWaiting = waiting && { choice, known: waiting.map(({ PK }) => PK) };
  const reply = await create();
  page.unansweredWaiting = undefined;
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
    () =>
      createWaiting(page, () => callService('POST', 'addassignment/unscheduledassignments/', { body, answer: 'text' })),
    {
      objectName: 'AddAssignment createUnscheduledAssignments',
      whatHappened: 'An error occurred while creating the unscheduled assignments.',
    },
  );
  return isCreated ? goBack : undefined;
}
