import { oneAtATime } from '../../lib/one-at-a-time';
import type { Popup } from '../../lib/popups';
import type { AttributeModel } from '../../models/attribute';
import { VarnBaseDialog } from '../../services/dialog';
import template from './editbox.tpl';
import { sendChange } from './send-change';

/** Edits a copy of one attribute value, which the record takes over once it is saved. */
export class EditBoxView extends VarnBaseDialog {
  readonly id = 'pupEditBox';
  readonly edited: AttributeModel;

  constructor(
    private readonly model: AttributeModel,
    parentPopup?: Popup,
  ) {
    super({ parentPopup });
    this.edited = model.clone();
  }

  render() {
    this.draw(template(this));
  }

  readonly accept = oneAtATime(async () => {
    const { edited, model } = this;
    const isSaved = await sendChange({
      record: edited,
      send: IgnoreWarnings => {
        edited.set({ IgnoreWarnings });
        return edited.update();
      },
      objectName: 'EditBox (save)',
      whatHappened: `An error occurred while saving the ${model.get('Entity')}Attribute.`,
      parentPopup: this,
    });
    if (!isSaved) return;
    const ValueString = edited.get('ValueString');
    model.set({ ValueString, PK: edited.get('PK') });
    this.dialogResult = ValueString;
    this.close();
  });

  cancel() {
    this.close();
  }
}

/** Lets the user edit one attribute value; answers what was saved, or nothing. */
export async function editAttribute(model: AttributeModel, parentPopup?: Popup) {
  const box = new EditBoxView(model, parentPopup);
  box.show();
  return (await box.finished) as string | undefined;
}
