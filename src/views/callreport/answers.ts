import { isApp } from '../../device/platform';
import { withBreaks } from '../../lib/markup';
import { AppStateModel } from '../../models/appstate';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { MessageBox } from '../../services/message-box';
import { whileSaving } from '../common/while-saving';
import type { CallReportView } from './callreport';
import { saveAnswersAlone } from './save-answers';

/** Saves the answers alone; the page stays open. True once that is done, and told. */
export async function saveAnswers(page: CallReportView) {
  let isSaved = false;
  await whileSaving(page, async () => {
    reportButton('CallReport', 'saveAnswers - Save QA Draft', `SJA: ${page.selectedSJA}.`);
    isSaved = await saveAnswersAlone(page);
    if (isSaved) await saveAnswersSucceeded(page);
  });
  return isSaved;
}

async function saveAnswersSucceeded(page: CallReportView) {
  page.trigger('StopListeningToModel'); // else the save itself would be kept as an edit
  if (isApp()) AppStateModel.set('CurrentModelDirty', page.model.changedAfterFetch);
  const texts = LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];
  await MessageBox.tell(
    texts.dlg_CallReport_msgUnSavedDataWarningText_Title,
    withBreaks(texts.dlg_CallReport_msgUnSavedDataWarning_Text),
  );
}
