import { isApp } from '../../device/platform';
import { path } from '../../lib/address';
import { withBreaks } from '../../lib/markup';
import { AppStateModel } from '../../models/appstate';
import { timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { MessageBox } from '../../services/message-box';
import { whileSaving } from '../common/while-saving';
import type { CallReportView } from './callreport';
import { saveAnswersAlone } from './save-answers';

export function openSignature({ address, isAssembly, sja }: CallReportView) {
  const page = isAssembly ? 'storemanagersignature' : path`signature/${sja.get('StoreNo')}`;
  application.VUVeruda.navigate(`#${address}/${page}`, { trigger: true });
}

/** Saves the answers alone; the page stays open, unless it was on the way to the signature. */
export async function saveAnswers(page: CallReportView) {
  let isSaved = false;
  await whileSaving(page, async () => {
    reportButton('CallReport', 'saveAnswers - Save QA Draft', `SJA: ${page.selectedSJA}.`);
    isSaved = await saveAnswersAlone(page);
    if (isSaved) await saveAnswersSucceeded(page);
  });
  if (!isSaved || !page.showSignatureMessageBox) return;
  page.showSignatureMessageBox = false;
  openSignature(page);
}

async function saveAnswersSucceeded(page: CallReportView) {
  page.trigger('StopListeningToModel'); // else the save itself would be kept as an edit
  if (isApp()) AppStateModel.set('CurrentModelDirty', page.model.changedAfterFetch);
  const texts = timeTexts();
  await MessageBox.tell(
    texts.dlg_CallReport_msgUnSavedDataWarningText_Title,
    withBreaks(texts.dlg_CallReport_msgUnSavedDataWarning_Text),
  );
}
