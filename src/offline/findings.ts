import type { FailedResponse } from '../lib/http';
import { escapeMarkup } from '../lib/markup';
import type { SJAModel } from '../models/assignment';
import type { CallReportModel } from '../models/callreport';
import { type ValidationMessage, warningMessage } from '../models/validation-message';
import { LocalizedStrings } from '../nls/localized-strings';
import { reportErrorEx } from '../services/error-log';
import { MessageBox } from '../services/message-box';
import { extractServerErrorMessageText } from '../services/server-errors';
import { isUnanswered } from './attempts';

/** The assignment that an upload belongs to; none when its call report is no longer on the device. */
export type Holder = [report: CallReportModel, assignment: SJAModel] | null | undefined;

type FailedPart = 'SurveyIsBeingSaved' | 'SignatureIsBeingSaved' | 'EvidenceIsBeingSaved';

export interface UploadFailure {
  objectName: string;
  whatHappened: string;
  /** Marks on the assignment what failed. */
  part?: FailedPart;
  /** Nothing is left that could be sent again. */
  isFinal?: boolean;
}

/** Tells of a file that did not get through. */
export const uploadWarning = (text: string): ValidationMessage => ({
  ...warningMessage(undefined, text),
  IsTriedAgain: true,
});

/** Keeps what is known by now, so that a later switch sends only the rest; a full store stops no upload. */
export async function write(report: CallReportModel) {
  try {
    await report.save();
  } catch (error) {
    reportErrorEx(error, 'write', `CallReport: ${report.id}`, 'An error occurred while storing a Call Report.');
  }
}

/** Puts findings where the user will resolve them. */
export async function addFindings(holder: Holder, findings: ValidationMessage[], part?: FailedPart) {
  if (!holder) {
    const text = findings.map(({ Message }) => Message).join('<br>');
    reportErrorEx(null, 'addFindings', text, 'An upload has findings, but no assignment on the device.');
    void MessageBox.tell(LocalizedStrings.MobileClient_Literals.Errors, text);
    return;
  }
  const [report, assignment] = holder;
  assignment.set('ValidationMessages', [...(assignment.get('ValidationMessages') ?? []), ...findings]);
  if (part) assignment.set(part, true);
  report.set('ResolutionRequired', true);
  await write(report);
}

/** Records a failed upload; the others go on. */
export async function addValidationErrorOrWarningMsg(holder: Holder, failure: UploadFailure, response: FailedResponse) {
  response.forbiddenResponseHandled = true; // the page for refusals would hide what else is found
  const { objectName, whatHappened, part, isFinal } = failure;
  const { headerText, messageText } = extractServerErrorMessageText(response);
  const reason = response.headers?.get('reasonforforbidden') ?? messageText;
  const subject = objectName === 'CallReport' ? 'Call Report' : `${objectName} associated with this Call Report`;
  const Message =
    `The ${subject} failed to upload with the error message below. Please verify your internet connection or make ` +
    `any necessary changes to the Call Report before trying again.<br/><br/>${headerText}<br/>${escapeMarkup(reason)}`;
  const { status, statusText } = response;
  const fault = status === undefined ? response : { number: status, description: statusText };
  reportErrorEx(fault, objectName, '', whatHappened);
  await addFindings(
    holder,
    [{ IsError: !isUnanswered(response), IsWarning: true, Message, IsTriedAgain: !isFinal }],
    part,
  );
}
