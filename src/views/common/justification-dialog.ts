import type { Address } from '../../device/files';
import type { Emitter } from '../../lib/emitter';
import type { AnyRecord } from '../../lib/record';
import type { JustificationModel } from '../../models/justification';
import { JustificationEvidenceCollection } from '../../models/justification-evidence';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { VarnBaseDialog } from '../../services/dialog';
import { EventDispatcher } from '../../services/event-dispatcher';
import type { PhotoCaptureOptions } from '../../services/photos';
import './dialogs.css';
import template from './justification-dialog.tpl';
import { editEvidence, resumeEvidence } from './justification-evidence';
import { type JustificationReason, loadReasons } from './justification-reasons';
import { justificationTexts } from './justification-types';

const EXPLANATION_MIN_LENGTH = 4;

/** Asks why a save that breaks a rule is right all the same. */
export class JustificationDialog extends VarnBaseDialog {
  readonly id = 'justification';
  override minWidth = 280;
  override maxWidth = 400;
  readonly texts;

  constructor(
    readonly model: JustificationModel,
    readonly reasons: readonly JustificationReason[],
    public evidence: JustificationEvidenceCollection,
  ) {
    super();
    this.texts = justificationTexts(model.get('JustificationType'));
    this.listenTo(model, 'change', () => this.render());
  }

  render() {
    this.draw(template(this));
  }

  get isReasonChosen() {
    return this.model.get('JustificationReasonNo') > 0;
  }

  get isExplanationRequired() {
    const chosen = this.model.get('JustificationReasonNo');
    const reason = this.reasons.find(({ JustificationReasonNo }) => JustificationReasonNo === chosen);
    return Boolean(this.texts.isExplained && reason?.RequiresExplanation);
  }

  get isComplete() {
    const { length } = this.model.get('Explanation') ?? '';
    return this.isReasonChosen && (!this.isExplanationRequired || length >= EXPLANATION_MIN_LENGTH);
  }

  async showEvidence() {
    reportButton('Justification', 'ShowEvidence');
    this.evidence = (await editEvidence(this.model, this.evidence, { parentPopup: this })) ?? this.evidence;
    this.render();
  }

  accept() {
    const { model, evidence } = this;
    reportButton('Justification', 'OK', `JustificationType=${model.get('JustificationType')}.`);
    if (this.texts.isExplained && evidence.length) model.set('JustificationEvidences', evidence);
    this.dialogResult = model;
    this.close();
  }

  cancel() {
    reportButton('Justification', 'Cancel');
    this.close();
  }
}

interface JustifyOptions {
  /** Also offers reasons that are no longer in use, so that one chosen earlier can be shown. */
  includeInActiveReasons?: boolean;
  evidence?: JustificationEvidenceCollection;
}

/** Fills one justification; nothing when the user cancels, or when the reasons cannot be had. */
export async function justify(
  model: JustificationModel,
  { includeInActiveReasons = false, evidence = new JustificationEvidenceCollection() }: JustifyOptions = {},
) {
  reportAppActionLog(ActionLevel.dialog, ['Dialog', 'JustificationDialog']);
  const reasons = await loadReasons(model, includeInActiveReasons);
  if (!reasons) return undefined;
  const dialog = new JustificationDialog(model, reasons, evidence);
  dialog.show();
  return (await dialog.finished) as JustificationModel | undefined;
}

/** The phone stopped the application while this photo was taken for a justification. */
export const isForJustification = ({ fromRestore, justificationModel }: PhotoCaptureOptions) =>
  Boolean(fromRestore && justificationModel);

/** Goes on with such a justification; true once the record that is being saved has it. */
export async function resumeJustification(photo: Address, options: PhotoCaptureOptions, record: AnyRecord) {
  const resumed = await resumeEvidence(photo, options);
  const justification = resumed && (await justify(resumed.model, { evidence: resumed.evidence }));
  if (!justification) return false;
  record.set('Justifications', [...(record.get('Justifications') ?? []), justification.toJSON()]);
  return true;
}

/** Saves again where such a photo had cost the application: the web service does not ask for what it is given. */
export function resumeSaves(page: Emitter, record: AnyRecord, save: () => unknown) {
  page.listenTo(
    EventDispatcher,
    'photo_captured',
    async (photo: Address, _button: string, options: PhotoCaptureOptions) => {
      if (isForJustification(options) && (await resumeJustification(photo, options, record))) save();
    },
  );
}
