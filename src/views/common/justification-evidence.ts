import type { Address } from '../../device/files';
import type { Popup } from '../../lib/popups';
import { JustificationModel } from '../../models/justification';
import { JustificationEvidenceCollection, type JustificationEvidenceModel } from '../../models/justification-evidence';
import { reportButton } from '../../services/app-action-log';
import { VarnBaseDialog } from '../../services/dialog';
import type { PhotoCaptureOptions } from '../../services/photos';
import { AddJustificationeEvidenceDialog } from './add-justification-evidence';
import './dialogs.css';
import './evidence.css';
import template from './justification-evidence.tpl';
import { openContent } from './open-content';

/** The popup with the files that back a justification; only OK gives the changed list back. */
export class JustificationEvidenceListPage extends VarnBaseDialog {
  readonly id = 'justification-evidence';
  override minWidth = 300;
  override maxWidth = 400;

  constructor(
    private readonly model: JustificationModel,
    readonly collection: JustificationEvidenceCollection,
    public isChanged: boolean,
    parentPopup?: Popup,
  ) {
    super({ parentPopup });
    this.listenTo(collection, 'add remove', () => this.evidenceUpdated());
  }

  render() {
    this.draw(template(this));
  }

  evidenceUpdated() {
    this.isChanged = true;
    this.render();
  }

  add() {
    reportButton('EvidenceList', 'AddEvidence');
    new AddJustificationeEvidenceDialog(this.model, this.collection, this).show();
  }

  open(evidence: JustificationEvidenceModel) {
    return openContent(evidence.get('Blob'), evidence.get('FileName'), this);
  }

  delete(evidence: JustificationEvidenceModel) {
    reportButton('EvidenceListItem', 'Delete Evidence');
    this.collection.remove(evidence);
  }

  accept() {
    reportButton('EvidenceList', 'OK');
    this.dialogResult = this.collection;
    this.close();
  }

  cancel() {
    reportButton('EvidenceList', 'Cancel');
    this.close();
  }
}

interface EditOptions {
  parentPopup?: Popup;
  isChanged?: boolean;
}

/** Lets the user change a copy of the evidence; nothing when it stays as it was. */
export async function editEvidence(
  model: JustificationModel,
  evidence: JustificationEvidenceCollection,
  { parentPopup, isChanged = false }: EditOptions = {},
) {
  const dialog = new JustificationEvidenceListPage(model, evidence.clone(), isChanged, parentPopup);
  dialog.show();
  return (await dialog.finished) as JustificationEvidenceCollection | undefined;
}

/** Takes up the evidence of a justification whose photo arrived only after a restart; nothing when the user cancels. */
export async function resumeEvidence(photo: Address, options: PhotoCaptureOptions) {
  const model = new JustificationModel(options.justificationModel as object);
  const collection = new JustificationEvidenceCollection(options.justificationEvidenceCollection as []);
  const dialog = new AddJustificationeEvidenceDialog(model, collection);
  dialog.show();
  dialog.use(photo);
  if (!(await dialog.finished)) return undefined;
  const evidence = await editEvidence(model, collection, { isChanged: true });
  return evidence && { model, evidence };
}
