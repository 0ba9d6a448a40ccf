import dayjs from 'dayjs';
import { sameKey } from '../../lib/address';
import { clock } from '../../lib/clock';
import type { Json } from '../../lib/plain';
import { type Key, recordStore } from '../../lib/record-store';
import type { SJAModel } from '../../models/assignment';
import type { StoreJobAssignment } from '../../models/assignment-data';
import { CallReportModel } from '../../models/callreport';
import { placeTime, toText } from '../../models/clock-time';
import type { Punch } from '../../models/punch';
import type { SurveyModel } from '../../models/survey';
import { displayServerError, type ErrorResponse } from '../../services/server-errors';
import { findNewPhotos, keepForLater } from '../survey/new-photos';
import type { CallReportView } from './callreport';
import { onlyAdminTimesChangesPending } from './guard';

/** The end lies on the day of the work, wherever it was picked. */
function placeEndTime(sja: SJAModel) {
  const end = sja.get('EndTime');
  if (!end) return null;
  return toText(placeTime(sja.get('BeginDate') || clock.now(), end));
}

type AssignmentPage = Pick<CallReportView, 'model' | 'sja' | 'selectedSJA'>;

/** Writes the whole call report to the device, marked for its upload. */
export async function keepOffline(page: AssignmentPage, copy: CallReportModel) {
  const { sja } = page;
  sja.submitAgain(false);
  sja.unset('IsVisitSettled');
  if (!onlyAdminTimesChangesPending(page)) sja.set('EndTime', placeEndTime(sja));
  const survey = copy.get('Survey');
  if (copy.get('SavingAnswers') || copy.get('SaveAnswersSourceSJAid')) survey?.set('IsQandADirty', true); // they travel with the whole now
  for (const each of [survey, ...(copy.get('IncrementalCallReportSurveysToSave')?.models ?? [])])
    if (each?.get('QandA')) for (const photo of findNewPhotos(each as SurveyModel)) keepForLater(photo);
  survey?.unset('changedAfterFetch');
  copy.unset('SavingAnswers');
  copy.unset('SaveAnswersSourceSJAid');
  copy.refreshResolutionRequired();
  await store(page, copy);
}

/** Replaces the stored call report in one step, since queued punches are noted on it at any time. */
const replaceStored = (whole: Json, assignment: Key) =>
  recordStore.update('CallReport', whole.StoreJobNo as Key, stored => keepAcceptedPunches(whole, stored, assignment));

/** Puts one part of an assignment's work into the stored call report; a visit that nobody has submitted stays out. */
export const storePart = (report: CallReportModel, sja: SJAModel, part: Partial<StoreJobAssignment>) =>
  recordStore.update('CallReport', report.id as Key, stored => {
    const current = new CallReportModel(stored);
    const own = current.getSJAByID(sja.id as Key);
    if (!own) return null;
    if (own.get('IsBeingSaved') !== true) {
      own.restoreTime();
      own.set({ IsDirty: false, IsBreakTimesDirty: false, IsVisitSettled: true });
    }
    own.set({ ...part, IsBeingSaved: true }, { received: true });
    if (!part.IsAdminTimesDirty) return current.toJSON();
    own.submitAgain(false);
    own.unset('IsVisitSettled');
    current.set('IsDirty', true);
    current.refreshResolutionRequired();
    return current.toJSON();
  });

/** Writes a call report as it stands, for pages that save a part of the assignment's work. */
export const storeCallReport = async (copy: CallReportModel, assignment: Key) =>
  (await replaceStored(copy.toJSON(), assignment)) ?? copy.save();

async function store({ selectedSJA }: AssignmentPage, copy: CallReportModel) {
  const whole = { ...copy.toJSON(), IsDirty: true };
  const answer = await replaceStored(whole, selectedSJA).catch((error: unknown) => error);
  if (answer && !(answer instanceof Error)) return;
  void displayServerError({
    errorResponse: (answer ?? {}) as ErrorResponse,
    objectName: 'Call Report (saveCallReport - Offline fetch)',
    data: `StoreJob: ${copy.id}`,
    whatHappened: 'An error occurred while fetching Call Report.',
  });
  await copy.save({ IsDirty: true });
}

interface PlainReport {
  Assignments?: { PK: number; Punches?: PlainPunch[] }[];
}
type PlainPunch = Pick<Punch, 'Type'> & { Location?: { PK?: number; ClientDateTime?: string } };

const secondOf = ({ Location }: PlainPunch) => dayjs(Location?.ClientDateTime).startOf('second').valueOf();

/** Punches that the web service has taken since the page was opened keep the keys that it gave them. */
function keepAcceptedPunches(whole: Json, stored: Json, assignment: Key) {
  const find = (report: PlainReport) => report.Assignments?.find(({ PK }) => sameKey(PK, assignment));
  const accepted = find(stored)?.Punches ?? [];
  const own = find(whole);
  if (own?.Punches) {
    own.Punches = own.Punches.map(punch => {
      const same = accepted.find(other => other.Type === punch.Type && secondOf(other) === secondOf(punch));
      return same?.Location?.PK ? same : punch;
    });
  }
  return whole;
}
