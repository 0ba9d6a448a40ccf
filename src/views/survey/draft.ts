import { withBreaks } from '../../lib/markup';
import { timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { MessageBox } from '../../services/message-box';
import { saveAnswersAlone } from '../callreport/save-answers';
import { whileSaving } from '../common/while-saving';
import { validateSurvey } from './done';
import type { SurveyView } from './survey';

/** Saves the answers alone; the page stays open. */
export const saveAnswers = (page: SurveyView) =>
  whileSaving(page, async () => {
    reportButton('Survey', 'saveAnswers - Save QA Draft', `SJA: ${page.sja.id}.`);
    if (!(await validateSurvey(page))) return;
    const isSaved = await saveAnswersAlone(page);
    showNewQuestions(page);
    if (isSaved) await saveAnswersSucceeded(page);
  });

/** The web service may ask for more by now, and refuse the answers until that is answered too. */
function showNewQuestions({ model, listViews }: SurveyView) {
  const list = listViews.find(({ options }) => !options.IsIncremental);
  const shown = list?.model.get('QandA');
  const added = model
    .get('Survey')
    .get('QandA')
    .models.filter(entry => !shown?.get(entry.id));
  if (!added.length) return;
  shown?.add(added.map(entry => entry.clone()));
  shown?.refreshBranching();
  list?.render();
}

async function saveAnswersSucceeded(page: SurveyView) {
  for (const item of page.itemViews) if (item.qandaModel?.get('IsEnabled') === false) item.clear();
  const saved = { IsQandADirty: false, changedAfterFetch: false };
  for (const list of page.listViews) list.model.set(saved, { silent: true });
  page.model.changedAfterFetch = page.OriginalCRModelChangedAfterFetch;
  page.model.get('Survey').set(saved);
  page.doneSaving = false;
  page.update();
  const texts = timeTexts();
  await MessageBox.tell(
    texts.dlg_CallReport_msgUnSavedDataWarningText_Title,
    withBreaks(texts.dlg_CallReport_msgUnSavedDataWarning_Text),
  );
}
