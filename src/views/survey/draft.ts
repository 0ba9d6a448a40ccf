import { withBreaks } from '../../lib/markup';
import type { Key } from '../../lib/record-store';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { MessageBox } from '../../services/message-box';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import { validateSurvey } from './done';
import type { SurveyView } from './survey';

/** Saves the answers alone; the page stays open. */
export const saveAnswers = (page: SurveyView) => whileSaving(page, () => sendAnswers(page, false));

async function sendAnswers(page: SurveyView, ignoreWarnings: boolean): Promise<void> {
  const { model, sja } = page;
  reportButton('Survey', 'saveAnswers - Save QA Draft', `SJA: ${sja.id}.`);
  if (!(await validateSurvey(page))) return;
  const messages = await model.saveAnswers(sja.id as Key, ignoreWarnings);
  if (!messages) return;
  if (!messages.length) await saveAnswersSucceeded(page);
  else if (await validate(messages, { record: page.sja })) await sendAnswers(page, true);
}

async function saveAnswersSucceeded(page: SurveyView) {
  for (const item of page.itemViews) if (item.qandaModel?.get('IsEnabled') === false) item.clear();
  const saved = { IsQandADirty: false, changedAfterFetch: false };
  for (const list of page.listViews) list.model.set(saved, { silent: true });
  page.model.changedAfterFetch = page.OriginalCRModelChangedAfterFetch;
  page.model.get('Survey').set(saved);
  page.doneSaving = false;
  page.update();
  const texts = LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];
  await MessageBox.tell(
    texts.dlg_CallReport_msgUnSavedDataWarningText_Title,
    withBreaks(texts.dlg_CallReport_msgUnSavedDataWarning_Text),
  );
}
