import { isApp } from '../../device/platform';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import type { QandAModel } from '../../models/question';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { FormatDate, format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { whileSaving } from '../common/while-saving';
import { type AnySurvey, committedSurvey } from './copies';
import { findNewPhotos, isPhoto, keepShownForLater } from './new-photos';
import { reportPhotos, sendPhotos } from './send-photos';
import type { SurveyView } from './survey';

/** A popup that opens in the same turn as a page change would go with it. */
const PAGE_SETTLES_MS = 500;

export const isTooEarly = ({ model }: SurveyView) => !model.get('OriginalSJA').isBeforeEarliestCompletionDate();

export async function popupQWarningOpen({ model }: SurveyView) {
  await clock.wait(PAGE_SETTLES_MS);
  const texts = LocalizedStrings.Strings_Assignment;
  await MessageBox.tell(
    texts.Validate_Assignment_CannotBeCompleted_BeforeWorkDate_AnswersNotSaved_Header,
    format(
      texts.Validate_Assignment_CannotBeCompleted_BeforeWorkDate_AnswersNotSaved,
      FormatDate(model.get('OriginalSJA').get('EarliestCompletionBeginDate')),
    ),
  );
}

export async function btnDoneClicked(page: SurveyView) {
  if (page.surveyChangesPending()) await finish(page);
  else application.VUVeruda.back();
}

export const finish = (page: SurveyView) =>
  whileSaving(page, async () => {
    if (await validateSurvey(page)) application.VUVeruda.back();
  });

/** Checks the answers and hands them to the call report; false when the user has something to do first. */
export async function validateSurvey(page: SurveyView): Promise<boolean> {
  reportButton('Survey', 'Done - validateSurvey', `SJANo=${page.sja.id}.`);
  if (isTooEarly(page)) {
    await popupQWarningOpen(page);
    page.model.get('Survey').set('changedAfterFetch', false); // else the call report would ask what to do with them
    application.VUVeruda.back();
    return false;
  }
  const failed = page.listViews.filter(list => !list.validateItems(true));
  if (failed.length) {
    page.validation.startValidating(failed);
    return false;
  }
  for (const list of page.listViews) commit(page, list.model);
  page.doneSaving = await savePhotos(page);
  return page.doneSaving;
}

/** From now on both hold the same list of questions, so that a later edit needs no further commit. */
function commit({ model, saveOnlyAnswersAllowed }: SurveyView, copy: AnySurvey) {
  const survey = committedSurvey(model, copy);
  if (!survey) return;
  const { IsQandADirty, changedAfterFetch, QandA } = copy.attributes;
  const isDirty = survey.get('IsQandADirty') || IsQandADirty === true;
  if (isDirty && !saveOnlyAnswersAllowed) model.changedAfterFetch = true;
  survey.set({ IsQandADirty: isDirty, ...(IsQandADirty === true && { QandA }) });
  if (changedAfterFetch) survey.set('changedAfterFetch', true);
}

/** True when none is left to send, or the way back online will send them. */
async function savePhotos(page: SurveyView) {
  const surveys = page.listViews.map(list => committedSurvey(page.model, list.model)).filter(survey => !!survey);
  if (!connection.isOnline()) {
    if (isApp()) surveys.forEach(keepShownForLater);
    return true;
  }
  const photos = surveys.flatMap(findNewPhotos);
  const hasPhotos = (survey: AnySurvey) =>
    survey.get('QandA').models.some((entry: QandAModel) => isPhoto(entry.get('Answer')));
  if (isApp())
    for (const photo of photos) reportPhotos('Survey', `photoAnswerIdentifier=${photo.photoAnswerIdentifier}.`);
  else if (surveys.some(hasPhotos)) reportPhotos('Survey');
  const postbackurl = surveys.at(-1)?.getpostbackurl();
  if (!postbackurl || !photos.length) return true;
  // Should the user go on offline, the next Done leaves the other photos to the way back online too.
  return sendPhotos(photos, { postbackurl, place: 'SurveyView_UploadPhoto', model: page.model });
}
