import { clock } from '../../lib/clock';
import type { Json } from '../../lib/plain';
import { type Key, recordStore } from '../../lib/record-store';
import type { SJAModel } from '../../models/assignment';
import { CallReportModel } from '../../models/callreport';
import { placeTime, toText } from '../../models/clock-time';
import { PunchCollection } from '../../models/punch';
import type { SurveyModel } from '../../models/survey';
import { isSamePunch, type StoredPunch } from '../../offline/stored-punches';
import { hasOwnAnswers } from '../../offline/waiting';
import { keepShownForLater } from '../survey/new-photos';
import { onlyAdminTimesChangesPending } from './guard';
import { type AssignmentPage, type Part, partOf } from './parts';

type Change = (own: SJAModel, stored: CallReportModel) => void;

/** Changes the call report on the device in one step, since queued punches are noted there at any time. */
async function changeStored({ model, sja }: AssignmentPage, change: Change) {
  const apply = (data: Json) => {
    const stored = new CallReportModel(data);
    const own = stored.getSJAByID(sja.id as Key);
    if (!own) return null;
    change(own, stored);
    return stored.toJSON();
  };
  const key = model.id as Key;
  if (!(await recordStore.update('CallReport', key, apply))) {
    await recordStore.put('CallReport', apply(model.withoutEdits()) as Json, key);
  }
}

/** Hours that were given up, or that nobody has submitted, do not go out with another part of the work. */
function heldBack(own: SJAModel) {
  if (own.get('IsBeingSaved') === true) return {};
  return { ...own.savedWork(), IsDirty: false, IsBreakTimesDirty: false, IsVisitSettled: true };
}

/** Puts one part of the work into the stored call report, marked for its upload. A card in use goes with any part. */
export const storePart = (page: AssignmentPage, part: Part, change?: Change) =>
  changeStored(page, (own, stored) => {
    const hours = part === 'visit' ? { SavedWork: own.savedWork() } : heldBack(own);
    const CardActivation = page.sja.get('CardActivation').toJSON();
    own.merge({ ...hours, ...partOf(page.sja, part), CardActivation, IsBeingSaved: true }, { received: true });
    change?.(own, stored);
  });

/** The visit or its admin times wait for the next way online, which tries everything of the assignment again. */
function submit(own: SJAModel, stored: CallReportModel, ignoreWarnings = false) {
  own.submitAgain(ignoreWarnings);
  own.unset('IsVisitSettled');
  stored.set('IsDirty', true);
}

/** The end lies on the day of the work, wherever it was picked; its seconds go, unless a draft then passes for the plan. */
function placeEndTime(sja: SJAModel) {
  const end = sja.get('EndTime');
  const wasWorked = sja.isWorkedInPart();
  sja.set({ EndTime: end ? toText(placeTime(sja.get('BeginDate') || clock.now(), end)) : null }, { received: true });
  if (wasWorked && !sja.isWorkedInPart()) sja.set({ EndTime: end }, { received: true });
}

/** Punches that the web service has taken since the page was opened keep the keys that it gave them. */
function joinPunches(own: SJAModel, { sja }: AssignmentPage) {
  const stored = (own.get('Punches')?.toJSON() ?? []) as unknown[] as StoredPunch[];
  const accepted = stored.filter(({ Location }) => Location?.PK);
  const entered = (sja.get('Punches')?.toJSON() ?? []) as unknown[] as StoredPunch[];
  const punches: object[] = entered.map(punch => accepted.find(other => isSamePunch(other, punch)) ?? punch);
  own.set('Punches', new PunchCollection(punches), { received: true });
}

/** The answers belong to the whole call report: whoever saves them anew settles what was wrong with them before. */
function settleAnswers(stored: CallReportModel) {
  for (const each of stored.get('Assignments')) each.dropFindings(({ Piece }) => Piece === 'answers');
}

/** Answers that wait on their own go out with the visit now, and their photos with them. */
function takeAnswers(stored: CallReportModel, page: AssignmentPage) {
  const { Survey, IncrementalCallReportSurveysToSave, AssemblyItems, AuditScore } = page.model.toJSON();
  const isDirty = hasOwnAnswers(stored);
  stored.merge({ Survey, IncrementalCallReportSurveysToSave, AssemblyItems, AuditScore }, { received: true });
  const survey = stored.get('Survey');
  if (isDirty) survey?.set('IsQandADirty', true);
  stored.unset('AreNumbersGivenUp');
  stored.unset('SavingAnswers');
  stored.unset('SaveAnswersSourceSJAid');
  settleAnswers(stored);
  for (const each of [survey, ...(stored.get('IncrementalCallReportSurveysToSave')?.models ?? [])]) {
    if (each?.get('QandA')) keepShownForLater(each as SurveyModel);
    each?.unset('changedAfterFetch'); // last, since a photo that waits changes its answer
  }
}

const isAssembly = (report: CallReportModel) => report.get('JobInfo')?.SystemActivityID === 'Assembly';

/** Ends the visit; where nobody has worked the schedule stays. */
export function storeVisit(page: AssignmentPage, ignoreWarnings: boolean) {
  const isUntouched = onlyAdminTimesChangesPending(page);
  return storePart(page, isUntouched ? 'findings' : 'visit', (own, stored) => {
    if (!isUntouched) placeEndTime(own);
    if (isAssembly(stored)) stored.set('InvoiceDate', own.get('BeginDate') ?? '');
    joinPunches(own, page);
    takeAnswers(stored, page);
    submit(own, stored, ignoreWarnings);
  });
}

export const storeAdminTimes = (page: AssignmentPage) =>
  storePart(page, 'adminTimes', (own, stored) => {
    own.adjustAdminTimes();
    submit(own, stored);
  });

/** The user has dealt with what the last upload found, so the next one ignores its warnings and files that are gone. */
export const storeAcknowledgement = (page: AssignmentPage) =>
  changeStored(page, own => {
    const found = own.get('ValidationMessages') ?? [];
    const files = found.flatMap(({ Piece, Items = [] }) => (Piece === 'punch' ? [] : Items));
    own.set({ ...partOf(page.sja, 'findings'), AcceptedFiles: [...(own.get('AcceptedFiles') ?? []), ...files] });
    own.submitAgain(true);
  });

/** Answers that are saved alone, with photos that were given up before; whether a visit carries them too stays as it is. */
export const storeAnswers = (page: AssignmentPage) =>
  changeStored(page, (own, stored) => {
    const IsQandADirty = stored.get('Survey')?.get('IsQandADirty');
    stored.merge({ Survey: page.model.get('Survey').toJSON() }, { received: true });
    const survey = stored.get('Survey');
    keepShownForLater(survey);
    survey.set({ IsQandADirty }).unset('changedAfterFetch'); // last, since a photo that waits changes its answer
    stored.set({ SavingAnswers: true, SaveAnswersSourceSJAid: own.id as Key, IgnoreWarnings: false });
    settleAnswers(stored);
    own.submitAgain(false);
  });
