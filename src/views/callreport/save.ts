import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { Json } from '../../lib/plain';
import type { SaveReply } from '../../models/save-reply';
import { UserModel } from '../../models/user';
import type { ValidationMessage } from '../../models/validation-message';
import { LocalizedStrings } from '../../nls/localized-strings';
import { isUnanswered } from '../../offline/attempts';
import { reportButton } from '../../services/app-action-log';
import { carryOut } from '../../services/ask';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { pages } from '../../services/screen';
import { sendChange, sendOrKeep } from '../common/send-change';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import { acknowledgeMessages } from './acknowledge';
import type { CallReportView } from './callreport';
import { closeView, onlyAdminTimesChangesPending, removeOnCallReportExit } from './guard';
import { unansweredTasks, updateIncrementalCallReportSurveys } from './incremental-tasks';
import { storeVisit } from './save-offline';
import { selectReason } from './select-reason';
import { SignatureNagMessageView } from './signature-reminder';
import { removeBreakTimesByBeginEndTime } from './work-time-modes';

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
  if (!messages.length || (await validate(messages, { record: page.sja }))) await saveCallReport(page);
}

/** Assembly work may be saved in parts until its Key Rec and PO are known. */
function isPartlyCompleted({ isAssembly, model }: CallReportView) {
  const first = model.get('AssemblyItems')?.at(0);
  return isAssembly && (first?.get('KeyRec') == null || first.get('PurchaseOrderID') == null);
}

const isError = ({ IsError }: ValidationMessage) => IsError;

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

/** True once the call report is saved, which ends the visit. */
export async function saveCallReport(page: CallReportView, ignoreWarnings = false) {
  const { model, sja, selectedSJA } = page;
  const isWorked = !onlyAdminTimesChangesPending(page);
  if (isWorked || sja.get('Status') === 'Completed') {
    if (!(await explainOpenTasks(page))) return false;
    updateIncrementalCallReportSurveys(model, selectedSJA);
  }
  const failure = { data: `SJA: ${selectedSJA}`, whatHappened: 'An error occurred while saving Call Report.' };
  let isAccepted = ignoreWarnings; // also for the way online, should the user go on offline
  let isRefused = false;
  const send = async (IgnoreWarnings: boolean) => {
    isAccepted = IgnoreWarnings;
    return connection.request('PUT', model.url(), { ...composeVisit(page), IgnoreWarnings }).catch(error => {
      if (isWorked && isUnanswered(error)) keepSentWork(page, IgnoreWarnings);
      throw error;
    });
  };
  const takeFindings = ({ ResultingSurvey, ValidationMessages }: SaveReply) => {
    const survey = model.get('Survey');
    survey?.takeQuestions(ResultingSurvey);
    if (survey?.get('IsQandADirty') === false) model.keepSaved({ Survey: survey.toJSON() });
    isRefused = Boolean(ValidationMessages?.some(isError));
    model.get('OriginalSJA').noteRefusedWork(sja.work(), isRefused);
  };
  const online = { ...failure, objectName: 'Call Report (saveCallReport - Online)', record: sja, model };
  const offline = { ...failure, objectName: 'Call Report (saveCallReport - Offline)' };
  const isSaved = await sendOrKeep(
    () => sendChange({ ...online, send, takeFindings }, ignoreWarnings),
    () => carryOut(() => storeVisit(page, isAccepted), offline),
  );
  // An error that the questions, as they are by now, do not explain is about the times: then they can be typed.
  if (isRefused && !checkLocally(page).some(isError)) sja.areTimesRefused = true;
  return isSaved && saveCallReportSucceeded(page);
}

/** Noted with the page, which may have to outlive a restart. */
function keepSentWork(page: CallReportView, ignoreWarnings: boolean) {
  page.trigger('ListenToModel');
  page.model.get('OriginalSJA').noteSentWork(page.sja.work(), ignoreWarnings);
  page.trigger('StopListeningToModel');
}

/** Tasks without an answer need a reason; false when the user rather answers them. */
async function explainOpenTasks({ model, selectedSJA, sja }: CallReportView) {
  const tasks = unansweredTasks(model, selectedSJA);
  if (!tasks.length) return true;
  const texts = LocalizedStrings.MobileClient_Views;
  const text = format(texts.IncrementalTask_RequiredQuestion_Validation, tasks.length);
  const isExplained = await MessageBox.confirm(texts.IncrementalTask_Warning, text, { ShowSelectReasonButton: true });
  return isExplained && selectReason(tasks, sja.get('TeamNo'));
}

/** All that is open on the page. */
function composeVisit(page: CallReportView) {
  const { model, sja, isAssembly } = page;
  const report = model.toJSON();
  const own = { IsBeingSaved: true, ...(onlyAdminTimesChangesPending(page) && sja.schedule()) };
  const AssemblyItems = model.get('AssemblyItems')?.startedOnly().toJSON();
  return {
    ...report,
    Survey: model.get('Survey')?.toSend(),
    ...(isAssembly && { InvoiceDate: sja.get('BeginDate') ?? '', AssemblyItems }),
    Assignments: (report.Assignments as Json[]).map(each => (sameKey(each.PK, sja.id) ? { ...each, ...own } : each)),
  };
}

/** The visit is over: a last reminder of the signature, and the page closes. */
async function saveCallReportSucceeded(page: CallReportView) {
  removeOnCallReportExit(page);
  page.trigger('saved');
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
