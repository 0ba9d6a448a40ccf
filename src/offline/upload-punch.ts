import type { CallReportCollection } from '../models/callreport';
import { PunchCollection, type PunchModel } from '../models/punch';
import type { SaveReply } from '../models/save-reply';
import { addFindings, addValidationErrorOrWarningMsg, type Holder, type UploadFailure, write } from './findings';
import { identityOf, PunchPoll } from './punch-poll';
import { refusal, retryOrTell } from './send-record';
import { replaceOrAppend, type StoredPunch } from './stored-punches';

const PUNCH_FAILED: UploadFailure = {
  objectName: 'Punch',
  whatHappened: 'An error occurred while uploading a Time Punch from Offline.',
  piece: 'punch',
};

const isWarned = ({ SaveSucceeded, ValidationMessages }: SaveReply) =>
  SaveSucceeded === false &&
  !!ValidationMessages?.length &&
  ValidationMessages.every(({ IsWarning, IsError }) => IsWarning && !IsError);

/** Nobody is there to confirm a warning about work that was done long ago. */
async function send(punch: PunchModel) {
  const reply = (await punch.save()) as SaveReply | undefined;
  if (!reply) throw refusal();
  return isWarned(reply) ? ((await punch.save({ IgnoreWarnings: true })) as SaveReply) : reply;
}

/** The call report on the device shows it too, should offline work go on. */
async function join(holder: Holder, punch: PunchModel) {
  if (!holder) return;
  const [report, assignment] = holder;
  const held: object[] = assignment.get('Punches')?.toJSON() ?? [];
  const sent: object = punch.toJSON();
  const punches: object[] = replaceOrAppend(held as StoredPunch[], sent as StoredPunch);
  assignment.set('Punches', new PunchCollection(punches), { received: true });
  await write(report);
}

/** A punch leaves the queue with the answer of the web service, whatever that is. */
export async function putNextPunch(localCRs: CallReportCollection, punch: PunchModel) {
  if (!(await PunchPoll.isWaiting(punch))) return undefined;
  const holder = localCRs.fetchCallReportAndAssignment(punch.get('TimeNo'));
  try {
    const { SaveSucceeded, ValidationMessages: findings } = await send(punch);
    if (SaveSucceeded !== false) await join(holder, punch);
    else if (findings?.length) {
      const told = findings.map(finding => ({ ...finding, IsError: false, IsWarning: true })); // nothing can be put right
      await addFindings(holder, told, 'punch');
    } else await addValidationErrorOrWarningMsg(holder, { ...PUNCH_FAILED, isFinal: true }, refusal());
    PunchPoll.pop(punch);
  } catch (error) {
    return retryOrTell(error, { ...PUNCH_FAILED, items: [identityOf(punch)] }, { item: punch, holder });
  }
}
