import { chooseFile } from '../../device/chosen-files';
import { type Address, fileName, readBlob } from '../../device/files';
import type { Popup } from '../../lib/popups';
import type { JustificationModel } from '../../models/justification';
import { type JustificationEvidenceCollection, JustificationEvidenceModel } from '../../models/justification-evidence';
import { UserModel } from '../../models/user';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { VarnBaseDialog } from '../../services/dialog';
import { FormatOffsetDateTime } from '../../services/format';
import { getCameraPhoto, getGalleryPhoto, type PhotoCaptureOptions } from '../../services/photos';
import template from './add-justification-evidence.tpl';
import { toBase64 } from './base64';

const MAX_PIXELS = 1200;

/** Picks one file and adds it to the evidence of a justification. */
export class AddJustificationeEvidenceDialog extends VarnBaseDialog {
  readonly id = 'add-justification-evidence';
  override dismissible = false;
  override minWidth = 300;
  override maxWidth = 400;
  file?: File;
  #isAdding = false;

  constructor(
    private readonly model: JustificationModel,
    private readonly collection: JustificationEvidenceCollection,
    parentPopup?: Popup,
  ) {
    super({ parentPopup });
    reportAppActionLog(ActionLevel.dialog, ['Dialog', 'AddEvidenceDialog']);
  }

  render() {
    this.draw(template(this));
  }

  takePhoto() {
    return this.#choosePhoto(getCameraPhoto, 'btnJustificationCamera');
  }

  pickPhoto() {
    return this.#choosePhoto(getGalleryPhoto, 'btnJustificationBrowse');
  }

  async chooseFile() {
    this.#choose(await chooseFile(''));
  }

  async usePhoto(photo?: Address) {
    if (photo) this.#choose(new File([await readBlob(photo)], fileName(photo)));
  }

  async #choosePhoto(take: typeof getCameraPhoto, button: string) {
    const options: PhotoCaptureOptions = {
      targetType: 'Evidence',
      path: 'Evidence',
      parent: this,
      justificationModel: this.model.toJSON(),
      justificationEvidenceCollection: this.collection.toJSON(),
    };
    await this.usePhoto(await take(button, MAX_PIXELS, options));
  }

  #choose(file?: File) {
    if (!file) return;
    this.file = file;
    this.render();
  }

  async accept() {
    if (!this.file || this.#isAdding) return;
    this.#isAdding = true;
    const evidence = new JustificationEvidenceModel({
      DateEntered: FormatOffsetDateTime(),
      EnteredBy: UserModel.get('Employee')?.get('NameLFM'),
      FileName: this.file.name,
      Blob: await toBase64(this.file),
      IsDirty: true,
    });
    this.collection.add(evidence);
    this.dialogResult = true;
    this.close();
  }

  cancel() {
    this.close();
  }
}
