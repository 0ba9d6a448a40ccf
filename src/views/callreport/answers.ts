import { isApp } from '../../device/platform';
import { withBreaks } from '../../lib/markup';
import { AppStateModel } from '../../models/appstate';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { MessageBox } from '../../services/message-box';
import { pages } from '../../services/screen';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import type { CallReportView } from './callreport';
import { openSignature } from './child-pages';

/** Saves the answers alone; the page stays open. */
export const saveAnswers = (page: CallReportView) => whileSaving(page, () => sendAnswers(page, false));

async function sendAnswers(page: CallReportView, ignoreWarnings: boolean): Promise<void> {
  reportButton('CallReport', 'saveAnswers - Save QA Draft', `SJA: ${page.selectedSJA}.`);
  const messages = await page.model.saveAnswers(page.selectedSJA, ignoreWarnings);
  if (!messages) return;
  if (!messages.length) await saveAnswersSucceeded(page);
  else if (await validate(messages, { record: page.sja })) await sendAnswers(page, true);
}

async function saveAnswersSucceeded(page: CallReportView) {
  if (pages.currentPageView !== page) return; // the user has given the visit up meanwhile
  page.update();
  page.trigger('StopListeningToModel'); // else the save itself would be kept as an edit
  if (isApp() && AppStateModel.get('OriginalModelDirty') === false) AppStateModel.set('CurrentModelDirty', false);
  const texts = LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];
  await MessageBox.tell(
    texts.dlg_CallReport_msgUnSavedDataWarningText_Title,
    withBreaks(texts.dlg_CallReport_msgUnSavedDataWarning_Text),
  );
  if (!page.showSignatureMessageBox) return;
  page.showSignatureMessageBox = false;
  openSignature(page);
}
