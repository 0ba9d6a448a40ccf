import { IsSVGSignatureSupported } from '../../device/platform';
import { sameKey } from '../../lib/address';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import type { Json } from '../../lib/plain';
import { type Key, recordStore } from '../../lib/record-store';
import type { SJAModel } from '../../models/assignment';
import { CallReportModel } from '../../models/callreport';
import { SignatureCollection, type SignatureModel } from '../../models/signature';
import { errorMessage, type ValidationMessage } from '../../models/validation-message';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { ask, carryOut } from '../../services/ask';
import { FormatOffsetDateTime } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { pages } from '../../services/screen';
import { sendChange, sendOrKeep } from '../common/send-change';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import { isSigOutsideOfBox } from './signature-pad';
import type { SigningPage } from './signing-page';

const UNSIGNED = { FirstName: null, LastName: null, Comments: null, Signature: null, SendToEmailAddress: null };

const dataOf = ({ sjaid }: SigningPage) => `SJA: ${sjaid}`;

/** Submit: what is sent is a copy, so that the page stays as it is until the signature is stored. */
export function validateSignature(page: SigningPage) {
  return whileSaving(page, async () => {
    page.trigger('StopListeningToModel');
    reportButton(page.kind.place, 'Save - validateSignature');
    const signature = compose(page);
    const messages = check(page, signature);
    if (messages.length) await validate(messages, { record: signature });
    else if (await confirmSaveSig()) await saveSignature(page, signature);
  });
}

function compose({ signature, pad, kind, assignmentNos }: SigningPage) {
  const copy = signature.clone();
  if (IsSVGSignatureSupported()) copy.set('Signature', pad.getSignature());
  if (copy.get('ManagerNotAvailable')) copy.set(UNSIGNED);
  const now = clock.now();
  return copy.set({
    Type: kind.Type,
    AssignmentNos: assignmentNos,
    SubmitDateTimeLocal: FormatOffsetDateTime(now),
    SubmitDateTimeUTC: now.toISOString().replace(/\..*/, '+00:00'),
  });
}

function check({ pad }: SigningPage, signature: SignatureModel) {
  const messages: ValidationMessage[] = [];
  if (!signature.get('ManagerNotAvailable') && isSigOutsideOfBox(pad.getSignature(), pad.maxX, pad.maxY)) {
    const text = LocalizedStrings.MobileClient_Views.Signature_Validation_SignatureOutsideBox;
    messages.push(errorMessage('Signature', text));
  }
  signature.beforeUpdate(messages);
  return messages;
}

function confirmSaveSig() {
  reportButton('Signature', 'Confirm Save Signature');
  const { SignatureView_ConfirmTitle, SignatureView_txtConfirm } = LocalizedStrings.MobileClient_Views;
  return MessageBox.confirm(SignatureView_ConfirmTitle, SignatureView_txtConfirm);
}

async function saveSignature(page: SigningPage, signature: SignatureModel) {
  const isSaved = await sendOrKeep(
    () => sendSignature(page, signature),
    () => saveOfflineSignature(page, signature),
  );
  if (!isSaved) return;
  saveSignatureSucceeded(page, signature);
  const isDone = connection.isOnline() || (await markStoredReports(page, signature));
  if (isDone && pages.currentPageView === page) application.VUVeruda.back(); // the user may have left meanwhile
}

/** Without a connection the user may go on offline. */
function sendSignature(page: SigningPage, signature: SignatureModel) {
  return sendChange({
    ...page.kind.sending,
    data: dataOf(page),
    model: page.model,
    record: signature,
    send: () => signature.save({ IgnoreWarnings: true }),
  });
}

/** An assignment belongs to one signature at most, so the first one names it on the device. */
function saveOfflineSignature(page: SigningPage, signature: SignatureModel) {
  const stored = signature.clone(); // the copy that was to be sent belongs to the web service
  const [firstPK] = signature.get('AssignmentNos');
  const save = async () => {
    const signatures = new SignatureCollection();
    await signatures.fetch();
    await signatures.release(signature.get('AssignmentNos'));
    return stored.save({ IgnoreWarnings: true, firstPK });
  };
  return carryOut(save, { ...page.kind.storing, data: dataOf(page) });
}

const isSigned = (signature: SignatureModel, { PK }: { PK?: Key }) =>
  signature.get('AssignmentNos').some(key => sameKey(key, PK));

function markSigned(assignments: readonly (SJAModel | undefined)[], signature: SignatureModel) {
  for (const each of assignments) {
    if (!each || !isSigned(signature, each.attributes)) continue;
    each.markSigned(true);
    each.dropFindings(({ Piece }) => Piece === 'signature');
  }
}

/** The open call report learns of the signature without counting as edited. */
function saveSignatureSucceeded({ signature: shown, reportMarks }: SigningPage, signature: SignatureModel) {
  shown.changedAfterFetch = false;
  const { currentCallReport: report } = application.VUVeruda;
  if (!report) return;
  report.set(reportMarks, { silent: true, received: true });
  markSigned([...report.get('Assignments').models, report.get('OriginalSJA')], signature);
}

interface StoredReport {
  StoreJobNo: Key;
  Assignments?: { PK: Key }[];
}

/** Notes the signature on the work that was taken along, which is no edit either. */
async function markStoredReports(page: SigningPage, signature: SignatureModel) {
  const { kind, reportMarks } = page;
  const data = dataOf(page);
  const read = async () => (await recordStore.getAll('CallReport')) as unknown as StoredReport[];
  const reports = await ask(read, { ...kind.reading, data });
  if (!reports) return false;
  const mark = (stored: Json) => {
    const report = new CallReportModel({ ...stored, ...reportMarks });
    markSigned(report.get('Assignments').models, signature);
    return report.toJSON();
  };
  const signed = reports.filter(({ Assignments }) => Assignments?.some(each => isSigned(signature, each)));
  const save = () => Promise.all(signed.map(({ StoreJobNo }) => recordStore.update('CallReport', StoreJobNo, mark)));
  return carryOut(save, { ...kind.marking, data });
}
