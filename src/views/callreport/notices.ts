import type { Address } from '../../device/files';
import { hasInternetConnection } from '../../device/network';
import { path } from '../../lib/address';
import type { FailedResponse } from '../../lib/http';
import { escapeMarkup } from '../../lib/markup';
import type { Key } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { format } from '../../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { MessageBox } from '../../services/message-box';
import type { PhotoCaptureOptions } from '../../services/photos';
import { displayServerError, type ErrorResponse } from '../../services/server-errors';
import { callService } from '../../services/web-service';
import { resumeJustification } from '../common/justification-dialog';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import { PunchesDialog } from '../worktime/punches-dialog';
import type { CallReportView } from './callreport';
import { fetchEvidence } from './fetch-evidence';
import { saveCallReport, syncErrMessagesAcknowledged } from './save';

/** What the user should see first: findings of an upload, the punches, or a lost work time and the job's notice. */
export async function onPageLoad(page: CallReportView) {
  const { model, sja, startstopView } = page;
  if (page.showValidationMessagesOnPageLoad) {
    await whileSaving(page, async () => {
      const isAcknowledged = await validate(sja.get('ValidationMessages'), { record: sja });
      if (isAcknowledged) await syncErrMessagesAcknowledged(page);
    });
    return;
  }
  if (page.showPunchesDialogOnPageLoad) {
    page.showPunchesDialogOnPageLoad = false;
    const dialog = new PunchesDialog({ collection: sja.get('Punches'), StoreInfo: model.get('StoreInfo') });
    dialog.show();
    await dialog.finished;
  }
  await startstopView.attemptPunchRestore();
  model.punchRestoreAttempted = true;
  model.trigger('statechange');
  await FilterJobAttributes(page);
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

/** Assembly pages choose from the products, also when the connection is lost later. */
async function getSKURows({ model }: CallReportView) {
  const compPlanNo = model.get('JobInfo').CompanyCompPlanNo || 0;
  const key = compPlanNo ? (`SKU-${compPlanNo}` as const) : 'SKU';
  if (!hasInternetConnection() || AppModel.get(key) || !AppModel.get('OnlineState')) return true;
  try {
    const answer = await callService('GET', 'sku/', { query: { compPlanNo } });
    AppModel.set(key, (answer as { Collection: object[] }).Collection);
    return true;
  } catch (error) {
    const errorResponse = error as FailedResponse;
    if (errorResponse.status === 401) application.Authenticator.authenticate();
    else await displayServerError({ errorResponse, objectName: 'Select SKU' });
    return false;
  }
}

const COUNT_FAILED = 'An error occurred while fetching Evidence Counts.';

export async function displayEvidenceCount(page: CallReportView) {
  if (page.isAssembly && !(await getSKURows(page))) return;
  showLoadingPrompt();
  const isOnline = AppModel.get('OnlineState');
  try {
    await (isOnline ? fetchEvidenceCount(page) : getOfflineEvidenceCount(page)).finally(hideLoadingPrompt);
    page.update();
  } catch (error) {
    await tellFailedCount(page, isOnline, error as ErrorResponse);
  }
}

async function fetchEvidenceCount({ model, selectedSJA, sja }: CallReportView) {
  const answer = await callService('GET', path`evidence/count/${model.id}/${selectedSJA}`, { cache: false });
  const { EvidenceCount } = answer as { EvidenceCount: number };
  sja.set({ EvidenceCount }, { silent: true, received: true });
}

/** Evidence taken offline waits on the device. */
async function getOfflineEvidenceCount(page: CallReportView) {
  const evidence = await fetchEvidence(page.model.id as Key, page.selectedSJA);
  if (!AppModel.get('OnlineState')) page.storedEvidenceCount = evidence.length;
}

async function tellFailedCount(
  { model, selectedSJA }: CallReportView,
  isOnline: boolean,
  errorResponse: ErrorResponse,
) {
  if (errorResponse.status === 401) return application.Authenticator.authenticate();
  const failure = { errorResponse, data: `SJA: ${selectedSJA}`, whatHappened: COUNT_FAILED };
  if (isOnline) {
    const objectName = 'Evidence Counts (displayEvidenceCount)';
    await application.CheckServerErrorForOfflineOption({ ...failure, objectName, model });
  } else if (await displayServerError({ ...failure, objectName: 'Evidence Count (getOfflineEvidenceCount)' })) {
    application.VUVeruda.back();
  }
}

/** The phone stopped the application while a photo was taken for a justification; the save goes on from there. */
export async function resumeSave(page: CallReportView, photo: Address, options: PhotoCaptureOptions) {
  if (!options.fromRestore || !options.justificationModel) return;
  await whileSaving(page, async () => {
    const justification = await resumeJustification(photo, options);
    if (!justification) return;
    const { sja } = page;
    sja.set('Justifications', [...(sja.get('Justifications') ?? []), justification.toJSON()]);
    await saveCallReport(page, true);
  });
}
