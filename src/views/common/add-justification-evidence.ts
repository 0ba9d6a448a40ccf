import { type Address, readBlob } from '../../device/files';
import type { Popup } from '../../lib/popups';
import type { JustificationModel } from '../../models/justification';
import { type JustificationEvidenceCollection, JustificationEvidenceModel } from '../../models/justification-evidence';
import { UserModel } from '../../models/user';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { FormatOffsetDateTime } from '../../services/format';
import type { getCameraPhoto } from '../../services/photos';
import { AddFileDialog } from './add-file';
import { toBase64 } from './base64';

const MAX_PIXELS = 1200;

/** Picks one file and adds it to the evidence of a justification. */
export class AddJustificationeEvidenceDialog extends AddFileDialog {
  readonly id = 'add-justification-evidence';
  override readonly cameraButton = 'btnJustificationCamera';
  override readonly galleryButton = 'btnJustificationBrowse';

  constructor(
    private readonly model: JustificationModel,
    private readonly collection: JustificationEvidenceCollection,
    parentPopup?: Popup,
  ) {
    super({ parentPopup });
    reportAppActionLog(ActionLevel.dialog, ['Dialog', 'AddEvidenceDialog']);
  }

  protected capture(take: typeof getCameraPhoto, button: string) {
    return take(button, MAX_PIXELS, {
      targetType: 'Evidence',
      path: 'Evidence',
      parent: this,
      justificationModel: this.model.toJSON(),
      justificationEvidenceCollection: this.collection.toJSON(),
    });
  }

  protected async add(file: Address | File) {
    const evidence = new JustificationEvidenceModel({
      DateEntered: FormatOffsetDateTime(),
      EnteredBy: UserModel.get('Employee')?.get('NameLFM'),
      FileName: this.name,
      Blob: await toBase64(typeof file === 'string' ? await readBlob(file) : file),
      IsDirty: true,
    });
    this.collection.add(evidence);
    this.dialogResult = true;
    this.close();
  }
}
