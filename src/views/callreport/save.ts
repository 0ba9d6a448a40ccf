import { connection } from '../../lib/connection';
import type { FailedResponse } from '../../lib/http';
import type { CallReportModel } from '../../models/callreport';
import { isRefused, type SaveReply } from '../../models/save-reply';
import { UserModel } from '../../models/user';
import type { ValidationMessage } from '../../models/validation-message';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { carryOut } from '../../services/ask';
import { format } from '../../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { MessageBox } from '../../services/message-box';
import { pages } from '../../services/screen';
import { displayServerError } from '../../services/server-errors';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import type { CallReportView } from './callreport';
import { closeView, onlyAdminTimesChangesPending, removeOnCallReportExit } from './guard';
import { unansweredTasks, updateIncrementalCallReportSurveys } from './incremental-tasks';
import { acknowledgeMessages, withSchedule } from './open-assignment';
import { keepOffline } from './save-offline';
import { selectReason } from './select-reason';
import { SignatureNagMessageView } from './signature-reminder';
import { removeBreakTimesByBeginEndTime } from './work-time-modes';

const SAVE_FAILED = 'An error occurred while saving Call Report.';
const dataOf = (page: CallReportView) => `SJA: ${page.selectedSJA}`;

/** Save and Save Draft: checks on the device first, then saves. */
export function validateCallReport(page: CallReportView, button: 'Save' | 'Save Draft') {
  return whileSaving(page, async () => {
    removeBreakTimesByBeginEndTime(page);
    page.trigger('StopListeningToModel');
    const { model, sja } = page;
    reportButton('CallReport', button, `CallReportNo = ${model.id}SJANo = ${sja.id}.`);
    const messages = checkLocally(page);
    const receipts = await model.validateCardTransactionsLocal(`#${page.address}/cardmanagement`, sja);
    if (receipts) await confirmAndSave(page, [...messages, ...receipts]);
  });
}

async function confirmAndSave(page: CallReportView, messages: ValidationMessage[]) {
  page.update(); // the receipts may have been fetched again
  if (!messages.length || (await validate(messages, { record: page.sja }))) await saveCallReport(page, false);
}

/** Assembly work may be saved in parts until its Key Rec and PO are known. */
function isPartlyCompleted({ isAssembly, model }: CallReportView) {
  const first = model.get('AssemblyItems')?.at(0);
  return isAssembly && (first?.get('KeyRec') == null || first.get('PurchaseOrderID') == null);
}

function checkLocally(page: CallReportView) {
  const messages: ValidationMessage[] = [];
  const copy = page.sja.clone();
  copy.savingPartiallyCompletedTime = isPartlyCompleted(page);
  const isWorkChecked = !onlyAdminTimesChangesPending(page);
  if (isWorkChecked) copy.set('IsDirty', true);
  copy.beforeUpdate(messages);
  if (!isWorkChecked) return messages;
  const link = `#${page.address}/surveyrequiredquestions`;
  return [...messages, ...page.model.validateSurveysLocal(true, link, page.selectedSJA)];
}

/** True once the call report is saved; warnings and justifications lead to a second attempt. */
export const saveCallReport = (page: CallReportView, ignoreWarnings: boolean): Promise<boolean> =>
  withSchedule(page.sja, onlyAdminTimesChangesPending(page), () => sendCallReport(page, ignoreWarnings));

async function sendCallReport(page: CallReportView, ignoreWarnings: boolean) {
  const { sja, model } = page;
  sja.set('IsBeingSaved', true, { silent: true });
  const copy = model.clone();
  const isOnline = connection.isOnline();
  if (page.isAssembly) {
    copy.set('InvoiceDate', sja.get('BeginDate') ?? '');
    if (isOnline) copy.get('AssemblyItems')?.filterAssemblyItemDetailsForSave();
  }
  return (await explainOpenTasks(page, copy)) && send(page, copy, isOnline, ignoreWarnings);
}

function send(page: CallReportView, copy: CallReportModel, isOnline: boolean, ignoreWarnings: boolean) {
  updateIncrementalCallReportSurveys(copy, page.selectedSJA);
  return isOnline ? saveOnline(page, copy, ignoreWarnings) : saveOffline(page, copy);
}

/** Tasks without an answer need a reason; false when the user rather answers them. */
async function explainOpenTasks({ selectedSJA, sja }: CallReportView, copy: CallReportModel) {
  const tasks = unansweredTasks(copy, selectedSJA);
  if (!tasks.length) return true;
  const texts = LocalizedStrings.MobileClient_Views;
  const text = format(texts.IncrementalTask_RequiredQuestion_Validation, tasks.length);
  const isExplained = await MessageBox.confirm(texts.IncrementalTask_Warning, text, { ShowSelectReasonButton: true });
  return isExplained && selectReason(tasks, sja.get('TeamNo'));
}

/** Sends unchanged answers without their questions, which make up most of a call report. */
function put(copy: CallReportModel, IgnoreWarnings: boolean) {
  const survey = copy.get('Survey');
  const QandA = survey?.get('QandA');
  if (survey?.get('IsQandADirty') === false) survey.unset('QandA', { silent: true });
  const request = copy.save({ IgnoreWarnings });
  survey?.set({ QandA }, { silent: true });
  return request as Promise<SaveReply>;
}

async function saveOnline(page: CallReportView, copy: CallReportModel, ignoreWarnings: boolean) {
  const failure = {
    objectName: 'Call Report (saveCallReport - Online)',
    data: dataOf(page),
    whatHappened: SAVE_FAILED,
  };
  let reply: SaveReply;
  showLoadingPrompt();
  try {
    reply = await put(copy, ignoreWarnings).finally(hideLoadingPrompt);
  } catch (error) {
    const errorResponse = error as FailedResponse;
    if (errorResponse.status === 401) {
      application.Authenticator.authenticate(() => void whileSaving(page, () => saveCallReport(page, false)));
      return false;
    }
    const isOffline = await application.CheckServerErrorForOfflineOption({ ...failure, errorResponse, model: copy });
    return isOffline && saveCallReportSucceeded(page);
  }
  if (isRefused(reply)) {
    await displayServerError({ ...failure, header: LocalizedStrings.MobileClient_Main.Alert_Title });
    return false;
  }
  if (!reply.ValidationMessages?.length) return saveCallReportSucceeded(page);
  takeQuestions(page, copy);
  return (await validate(reply.ValidationMessages, { record: page.sja })) && saveCallReport(page, true);
}

/** The web service sends the questions as they are now; answers that it does not have yet stay. */
function takeQuestions({ model }: CallReportView, copy: CallReportModel) {
  const survey = model.get('Survey');
  if (survey && !survey.get('IsQandADirty')) survey.set('QandA', copy.get('Survey').get('QandA'), { received: true });
}

async function saveOffline(page: CallReportView, copy: CallReportModel) {
  const isStored = await carryOut(() => keepOffline(page, copy), {
    objectName: 'Call Report (saveCallReport - Offline)',
    data: dataOf(page),
    whatHappened: SAVE_FAILED,
  });
  return isStored && saveCallReportSucceeded(page);
}

/** The visit is over: a last reminder of the signature, and the page closes. */
export async function saveCallReportSucceeded(page: CallReportView) {
  removeOnCallReportExit(page);
  page.ignorePendingChanges = true;
  if (!page.supressSignatureMessage) await checkForSignatureMessage(page);
  if (pages.currentPageView === page) closeView(page);
  return true;
}

async function checkForSignatureMessage({ isAssembly, sja }: CallReportView) {
  if (isAssembly || UserModel.get('TurnOffSignatureNag') === true) return;
  if (!sja.propertiesAllowSignature() || !sja.isInTheLast24Hours()) return;
  const texts = LocalizedStrings.MobileClient_Views;
  const kind = sja.get('JobInfo').get('EvidenceRequired') ? 'Required' : 'Allowed';
  const reminder = new SignatureNagMessageView({
    HeaderText: texts[`CallReportView_hdrEvidence${kind}`],
    MessageText: texts[`CallReportView_msgEvidence${kind}`],
  });
  reminder.show();
  await reminder.finished;
}

/** What the last upload found is seen to, and the visit as well. */
export async function syncErrMessagesAcknowledged(page: CallReportView) {
  if (!(await acknowledgeMessages(page, 'Messages Acknowledged'))) return;
  page.supressSignatureMessage = true;
  await saveCallReportSucceeded(page);
}
