import { type Address, fileName, remove } from '../../device/files';
import { hasInternetConnection } from '../../device/network';
import { isApp } from '../../device/platform';
import { connection } from '../../lib/connection';
import type { FailedResponse } from '../../lib/http';
import { escapeMarkup } from '../../lib/markup';
import { type EvidenceCollection, EvidenceModel } from '../../models/evidence';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { ask } from '../../services/ask';
import { MessageBox } from '../../services/message-box';
import type { PhotoUploadFailure } from '../../services/photo-transfer';
import { uploadPhoto } from '../../services/photo-upload';
import type { getCameraPhoto } from '../../services/photos';
import { AddFileDialog } from '../common/add-file';
import { fetchEvidence } from './fetch-evidence';

const BROWSER_TIMEOUT_MS = 120_000;
const UNCHANGED = -1;

interface AddEvidenceOptions {
  StoreJobNo: string;
  /** Key of the assignment that the evidence is for. */
  SJAID: string;
  /** What the web service had before. */
  known: EvidenceCollection;
  /** There is one more piece of evidence, with the web service or on the device. */
  evidenceUpdated(): void;
}

const nameOf = (file: Address | File) => (typeof file === 'string' ? fileName(decodeURIComponent(file)) : file.name);

/** Attaches a photo or a document to an assignment. */
export class AddEvidenceMenuDialog extends AddFileDialog {
  readonly id = 'pupAddTaskMenu';
  protected override readonly accepted = '.JPG, .JPEG, .JPE, .JFIF, .BMP, .GIF, .PNG, .TIF, .TIFF, .PDF';

  /** Sent without an answer, which does not say that it has not arrived; a second upload would be a second piece. */
  #unanswered?: Address | File;

  constructor(private readonly options: AddEvidenceOptions) {
    super();
  }

  private get postbackurl() {
    const { StoreJobNo, SJAID } = this.options;
    return `${connection.serviceRoot}evidence/${StoreJobNo}/${SJAID}`;
  }

  protected capture(take: typeof getCameraPhoto, button: string) {
    return take(button, UNCHANGED, { targetType: 'Evidence', path: 'Evidence', parent: this });
  }

  protected async add(file: Address | File) {
    const isStored = connection.isOnline() || !isApp() ? await this.#send(file) : await this.#keep(file);
    if (!isStored) return;
    this.options.evidenceUpdated();
    this.close();
  }

  async #hasArrived(file: Address | File) {
    if (this.#unanswered !== file) return false;
    const { StoreJobNo, SJAID, known } = this.options;
    const stored = await fetchEvidence(StoreJobNo, SJAID).catch((error: FailedResponse) => {
      if (error.status === 401) return undefined; // the upload asks for a login
      throw error;
    });
    return stored?.models.some(each => !known.get(each.id) && each.get('FileName') === nameOf(file));
  }

  #upload(photo: Address | File) {
    return uploadPhoto({
      photo,
      photoAnswerIdentifier: 0,
      isNumbered: false,
      postbackurl: this.postbackurl,
      loadingMessage: LocalizedStrings.MobileClient_Views.AddEvidenceMenuView_PhotoUpload,
      ...(!isApp() && { field: 'upload', timeoutMs: BROWSER_TIMEOUT_MS }),
    });
  }

  /** The file stays chosen when it cannot be sent, and leaves the device once it is. */
  async #send(photo: Address | File) {
    try {
      if (!((await this.#hasArrived(photo)) || (await this.#upload(photo)))) return false;
      if (typeof photo === 'string') void remove(photo);
      return true;
    } catch (error) {
      const failure = error as PhotoUploadFailure;
      this.#unanswered = failure.status === 200 ? undefined : photo;
      const reason = failure.status === 200 && failure.body?.ErrorMessage;
      if (!isApp()) await this.#tell(describe(failure));
      else if (reason) await this.#tell(reason);
      else return (await this.#offerOffline(failure)) && this.#keep(photo);
      return false;
    }
  }

  #tell(text: string) {
    const { Errors } = LocalizedStrings.MobileClient_Literals;
    return MessageBox.tell(Errors, escapeMarkup(text), { parentPopup: this, ShowParentAfterOk: true });
  }

  #offerOffline(failure: PhotoUploadFailure) {
    return application.CheckServerErrorForOfflineOption({
      errorResponse: failure,
      message: describe(failure),
      objectName: 'Evidence_PhotoUpload',
      model: application.VUVeruda.currentCallReport,
      data: `Evidence for StoreJob: ${this.options.StoreJobNo}${failure.details ?? ''}`,
      whatHappened: 'An error occurred while uploading a photo to the webserver.',
      parentPopup: this,
    });
  }

  /** Keeps the file on the device until the user goes online again. */
  #keep(file: Address | File) {
    const evidence = new EvidenceModel({
      online: false,
      postbackurl: this.postbackurl,
      PageNumber: 1,
      StoreJobNo: this.options.StoreJobNo,
      StoreJobAssignmentNo: this.options.SJAID,
      StoreStamped: null,
      EvidenceStatus: null,
      StoreSigned: null,
      DateSigned: null,
      DateEntered: null,
      EnteredBy: null,
      Locked: false,
      FileName: file as Address,
      IsBeingSent: this.#unanswered === file,
    });
    return ask(() => evidence.save({ IsDirty: true }), {
      objectName: 'Evidence',
      data: `Evidence for StoreJob: ${this.options.StoreJobNo}`,
      parentPopup: this,
    });
  }
}

/** Why the file was not sent, as far as that is known. */
function describe({ status, statusText, body }: PhotoUploadFailure) {
  const { AddEvidenceMenuView_PhotoUploadFailed: failed } = LocalizedStrings.MobileClient_Views;
  if (statusText === 'timeout') return `${failed}: ${LocalizedStrings.MobileClient_Literals.Timeout}`;
  const reason = hasInternetConnection()
    ? status === 200 && body?.ErrorMessage
    : LocalizedStrings.MobileClient_Main.NoInternetConnection;
  return reason ? `${failed}: ${reason}` : failed;
}
