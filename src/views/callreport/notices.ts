import type { Address } from '../../device/files';
import { escapeMarkup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import type { PhotoCaptureOptions } from '../../services/photos';
import { pages } from '../../services/screen';
import { isForJustification, resumeJustification } from '../common/justification-dialog';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import { PunchesDialog } from '../worktime/punches-dialog';
import type { CallReportView } from './callreport';
import { saveCallReport, syncErrMessagesAcknowledged } from './save';

/** What the user should see first: findings of an upload, or the punches and the job's notice; and a lost work time. */
export async function onPageLoad(page: CallReportView) {
  const isLeft = () => pages.currentPageView !== page;
  const { model, sja, startstopView } = page;
  if (page.showValidationMessagesOnPageLoad) {
    let isAcknowledged = false;
    await whileSaving(page, async () => {
      isAcknowledged = await validate(sja.get('ValidationMessages'), { record: sja });
      if (isAcknowledged) await syncErrMessagesAcknowledged(page);
    });
    if (isAcknowledged || isLeft()) return; // else the visit goes on here, with what its punches tell
  }
  if (page.showPunchesDialogOnPageLoad) {
    page.showPunchesDialogOnPageLoad = false;
    const dialog = new PunchesDialog({ collection: sja.get('Punches'), StoreInfo: model.get('StoreInfo') });
    dialog.show();
    await dialog.finished;
    if (isLeft()) return;
  }
  await startstopView.attemptPunchRestore();
  if (isLeft()) return; // unanswered, it is asked again
  model.punchRestoreAttempted = true;
  model.trigger('statechange');
  if (!page.showValidationMessagesOnPageLoad) await FilterJobAttributes(page);
}

/** Tells once what is special about the job. */
async function FilterJobAttributes({ sja }: CallReportView) {
  if (sja.get('AssignmentInfoShown')) return;
  sja.set('AssignmentInfoShown', true, { silent: true, received: true });
  const shown = sja
    .getAttributeModels()
    .map(({ attributes }) => attributes)
    .filter(each => each.DisplayAtWorkStart && each.AllowView && each.ValueString?.trim());
  if (!shown.length || sja.get('Status') === 'Completed') return;

  const { MobileClient_Views: texts, MobileClient_Literals: words } = LocalizedStrings;
  const entries = shown.map(({ AttributeDescription, Attribute, ValueString }) =>
    format(
      texts.CallreportView_JobAttributeMsg,
      escapeMarkup(AttributeDescription),
      '<br><br>',
      escapeMarkup(Attribute),
      words.Colon,
      ValueString, // may hold links
    ),
  );
  await MessageBox.tell(texts.CallreportView_JobAttributeMsg_Header, entries.join('<hr>'));
}

/** The save goes on where a photo for its justification had cost the application. */
export async function resumeSave(page: CallReportView, photo: Address, options: PhotoCaptureOptions) {
  if (!isForJustification(options)) return;
  await whileSaving(page, async () => {
    if (await resumeJustification(photo, options, page.sja)) await saveCallReport(page, true);
  });
}
