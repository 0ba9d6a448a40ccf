import type { FailedResponse } from '../lib/http';
import { escapeMarkup } from '../lib/markup';
import type { SJAModel } from '../models/assignment';
import type { CallReportModel } from '../models/callreport';
import { type Piece, type ValidationMessage, warningMessage } from '../models/validation-message';
import { LocalizedStrings } from '../nls/localized-strings';
import { reportErrorEx } from '../services/error-log';
import { format } from '../services/format';
import { MessageBox } from '../services/message-box';
import { displayServerError, extractServerErrorMessageText } from '../services/server-errors';
import { isUnanswered } from './attempts';

/** The assignment that an upload belongs to; none when its call report is no longer on the device. */
export type Holder = [report: CallReportModel, assignment: SJAModel] | null | undefined;

export interface UploadFailure {
  objectName: string;
  whatHappened: string;
  /** What failed. */
  piece: Exclude<Piece, 'photo'>;
  items?: string[];
  /** Nothing is left that could be sent again. */
  isFinal?: boolean;
}

/** Tells of a file that did not get through. */
export const uploadWarning = (text: string, Items: string[]): ValidationMessage => ({
  ...warningMessage(undefined, text),
  Items,
  IsTriedAgain: true,
});

/** Keeps what is known by now, so that a later switch sends only the rest; false on a full device, which stops no upload. */
export async function write(report: CallReportModel) {
  try {
    await report.save();
    return true;
  } catch (error) {
    reportErrorEx(error, 'write', `CallReport: ${report.id}`, 'An error occurred while storing a Call Report.');
    return false;
  }
}

/** Puts findings where the user will resolve them. */
export async function addFindings(holder: Holder, findings: ValidationMessage[], piece: Piece) {
  if (!holder) {
    const text = findings.map(({ Message }) => Message).join('<br>');
    reportErrorEx(null, 'addFindings', text, 'An upload has findings, but no assignment on the device.');
    void MessageBox.tell(LocalizedStrings.MobileClient_Literals.Errors, text);
    return;
  }
  const [report, assignment] = holder;
  const told = findings.map(finding => ({ Piece: piece, ...finding }));
  assignment.set('ValidationMessages', [...(assignment.get('ValidationMessages') ?? []), ...told]);
  await report.save().catch(error => {
    const whatHappened = 'An error occurred while storing what an upload has found.';
    void displayServerError({ errorResponse: error, objectName: 'Call Report', whatHappened }); // it cannot be listed
  });
}

/** Records a failed upload; the others go on. */
export async function addValidationErrorOrWarningMsg(holder: Holder, failure: UploadFailure, response: FailedResponse) {
  response.forbiddenResponseHandled = true; // the page for refusals would hide what else is found
  const { objectName, whatHappened, piece, items, isFinal } = failure;
  const { headerText, messageText } = extractServerErrorMessageText(response);
  const reason = response.headers?.get('reasonforforbidden') ?? messageText;
  const texts = LocalizedStrings.MobileClient_Views;
  const Message =
    piece === 'visit'
      ? format(texts.SyncEngine_CallReportFailed, headerText, escapeMarkup(reason))
      : format(texts.SyncEngine_PieceFailed, texts[`SyncEngine_Piece_${piece}`], headerText, escapeMarkup(reason));
  const { status, statusText } = response;
  const fault = status === undefined ? response : { number: status, description: statusText };
  reportErrorEx(fault, objectName, '', whatHappened);
  await addFindings(
    holder,
    [{ IsError: !isUnanswered(response) && !isFinal, IsWarning: true, Message, IsTriedAgain: !isFinal, Items: items }],
    piece,
  );
}
