import { type TransferError, upload } from '../device/file-transfer';
import type { Address } from '../device/files';
import { clock } from '../lib/clock';
import { FailedResponse } from '../lib/http';
import { LocalizedStrings } from '../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from './app-action-log';
import { application } from './application';
import { hideLoadingPrompt, showLoadingPrompt } from './loading-prompt';
import { MessageBox } from './message-box';
import { readPhotoReply } from './photo-reply';
import { sessionHeader } from './session';
import { callAddress } from './web-service';

const FIRST_MARK_PERCENT = 10;
/** The user decides when to stop waiting. */
const ENDLESS_MS = 2 ** 31 - 1;
const DEFAULT_PATIENCE_SECONDS = 120;

export interface PhotoUpload {
  /** On the device, or as chosen in a browser. */
  photo: Address | File;
  photoAnswerIdentifier: string | number;
  /** Where it goes, not yet encoded. */
  postbackurl: string;
  loadingMessage?: string;
  /** Goes along with a photo chosen in a browser. */
  caption?: string;
  /** How the reply names the photo, when not as it was sent. */
  answeredAs?: string | number;
  /** False for files that get no photo number. */
  isNumbered?: boolean;
  /** The form field of a file chosen in a browser. */
  field?: string;
  /** Ends a browser's upload; without it the user is asked now and then whether to wait on. */
  timeoutMs?: number;
}

/** A file that is not stored; `details` tell a device's transfer for the log. */
export class PhotoUploadFailure extends FailedResponse {
  /** Its sender tells which photo was refused, and goes on with the others. */
  readonly isTransfer = this.status === 403;
  details = '';
}

function toFailure(error: TransferError) {
  const { code, source, target, http_status, body, exception } = error;
  const failure = new PhotoUploadFailure(http_status, exception, target);
  failure.details = `\nError Code: ${code}\nError Source: ${source}\nError Target: ${target}\nError HTTP Status: ${http_status}\nHTTP Body: ${body}`;
  return failure;
}

function createReporter({ photo, photoAnswerIdentifier }: PhotoUpload) {
  const names = (stage: string) => ['Function', 'Utils', `uploadDevicePhotoAnswer (${stage})`];
  const detail = `photoAnswerIdentifier: ${photoAnswerIdentifier}, uri: ${photo}`;
  let mark = FIRST_MARK_PERCENT;
  return {
    tell: (stage: string, more = '') => reportAppActionLog(ActionLevel.button, names(stage), detail + more),
    tellProgress(percent: number) {
      if (percent < mark) return;
      mark = (Math.floor(percent / FIRST_MARK_PERCENT) + 1) * FIRST_MARK_PERCENT;
      reportAppActionLog(ActionLevel.button, names('progress'), `progress: ${percent}%, ${detail}`);
    },
  };
}

async function sendFromDevice(context: PhotoUpload, path: Address) {
  const { Photo_Uploading } = LocalizedStrings.MobileClient_Views;
  const { postbackurl, photoAnswerIdentifier, loadingMessage = Photo_Uploading } = context;
  const reporter = createReporter(context);
  const file = {
    path,
    address: encodeURI(postbackurl),
    field: `image_${photoAnswerIdentifier}`,
    type: 'image/jpeg',
    headers: { ...sessionHeader(postbackurl), Connection: 'close' },
  };
  showLoadingPrompt(loadingMessage);
  try {
    const { response } = await upload(file, ({ sent, total }) => {
      if (!total) return;
      const percent = Math.floor((sent * 100) / total);
      showLoadingPrompt(loadingMessage, `${percent}%`);
      reporter.tellProgress(percent);
    });
    reporter.tell('success');
    return readPhotoReply(response);
  } catch (error) {
    const failure = toFailure(error as TransferError);
    if (failure.status !== 401) reporter.tell('error', `, errInfo: ${JSON.stringify(error)}`);
    throw failure;
  } finally {
    hideLoadingPrompt();
  }
}

/** Nothing when the user has waited long enough; the answer is then ignored. */
async function waitPatiently<T>(request: Promise<T>, message?: string): Promise<T | undefined> {
  const seconds = application.AppModel.featureNumber('PhotoUpload_Timeout_Seconds', DEFAULT_PATIENCE_SECONDS);
  const { Warnings } = LocalizedStrings.MobileClient_Literals;
  const { SurveyView_PhotoUpload_TimeoutConfirmation: question } = LocalizedStrings.MobileClient_Views;
  let isOver = false;
  const end = () => {
    isOver = true;
  };
  const until = request.then(end, end);
  do {
    showLoadingPrompt(message);
    const answer = await Promise.race([request, clock.wait(seconds * 1000)]).finally(hideLoadingPrompt);
    if (answer !== undefined) return answer as T;
  } while ((await MessageBox.confirm(Warnings, question, { until })) || isOver);
  return undefined;
}

async function sendFromBrowser(context: PhotoUpload, file: File) {
  const { postbackurl, photoAnswerIdentifier, loadingMessage, caption, timeoutMs } = context;
  const form = new FormData();
  if (caption !== undefined) form.set(`caption_${photoAnswerIdentifier}`, caption);
  form.set(context.field ?? `image_${photoAnswerIdentifier}`, file);
  const request = callAddress('POST', `${encodeURI(postbackurl)}?html=1`, {
    body: form,
    answer: 'text',
    timeoutMs: timeoutMs ?? ENDLESS_MS,
  });
  if (timeoutMs) showLoadingPrompt(loadingMessage);
  const answer = await (timeoutMs ? request.finally(hideLoadingPrompt) : waitPatiently(request, loadingMessage));
  return answer === undefined ? undefined : readPhotoReply(answer as string);
}

export const sendPhoto = (context: PhotoUpload) =>
  typeof context.photo === 'string' ? sendFromDevice(context, context.photo) : sendFromBrowser(context, context.photo);
