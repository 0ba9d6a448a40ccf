import { isApp } from '../../device/platform';
import { withBreaks } from '../../lib/markup';
import { AppStateModel } from '../../models/appstate';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { MessageBox } from '../../services/message-box';
import { pages } from '../../services/screen';
import { whileSaving } from '../common/while-saving';
import type { CallReportView } from './callreport';
import { openSignature } from './child-pages';
import { saveAnswersAlone } from './save-answers';

/** Saves the answers alone; the page stays open. */
export const saveAnswers = (page: CallReportView) =>
  whileSaving(page, async () => {
    reportButton('CallReport', 'saveAnswers - Save QA Draft', `SJA: ${page.selectedSJA}.`);
    if (await saveAnswersAlone(page)) await saveAnswersSucceeded(page);
  });

async function saveAnswersSucceeded(page: CallReportView) {
  if (pages.currentPageView !== page) return; // the user has given the visit up meanwhile
  page.update();
  page.trigger('StopListeningToModel'); // else the save itself would be kept as an edit
  if (isApp()) AppStateModel.set('CurrentModelDirty', page.model.changedAfterFetch);
  const texts = LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];
  await MessageBox.tell(
    texts.dlg_CallReport_msgUnSavedDataWarningText_Title,
    withBreaks(texts.dlg_CallReport_msgUnSavedDataWarning_Text),
  );
  if (!page.showSignatureMessageBox) return;
  page.showSignatureMessageBox = false;
  openSignature(page);
}
