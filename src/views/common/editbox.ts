import type { FailedResponse } from '../../lib/http';
import type { Popup } from '../../lib/popups';
import type { AttributeModel } from '../../models/attribute';
import { isRefused, type SaveReply } from '../../models/save-reply';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { VarnBaseDialog } from '../../services/dialog';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { displayServerError, type ServerErrorOptions } from '../../services/server-errors';
import template from './editbox.tpl';
import { validate } from './validation-dialog';

/** Edits a copy of one attribute value, which the record takes over once it is saved. */
export class EditBoxView extends VarnBaseDialog {
  readonly id = 'pupEditBox';
  override dismissible = false;
  readonly edited: AttributeModel;
  #isSaving = false;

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

  async accept() {
    if (this.#isSaving) return;
    this.#isSaving = true;
    await this.#save(false);
    this.#isSaving = false;
  }

  cancel() {
    this.close();
  }

  async #save(IgnoreWarnings: boolean): Promise<void> {
    const { edited, model } = this;
    edited.set({ IgnoreWarnings });
    const reply = await this.#update(IgnoreWarnings);
    if (!reply) return;
    if (isRefused(reply)) return this.#tellFailure({ header: LocalizedStrings.MobileClient_Main.Alert_Title });
    if (reply.ValidationMessages?.length) {
      const isConfirmed = await validate(reply.ValidationMessages, { record: edited, parentPopup: this });
      return isConfirmed ? this.#save(true) : undefined;
    }
    const ValueString = edited.get('ValueString');
    model.set({ ValueString, PK: edited.get('PK') });
    this.dialogResult = ValueString;
    this.close();
  }

  async #update(IgnoreWarnings: boolean): Promise<SaveReply | undefined> {
    showLoadingPrompt();
    try {
      return await this.edited.update();
    } catch (error) {
      const errorResponse = error as FailedResponse;
      if (errorResponse.status === 401) application.Authenticator.authenticate(() => void this.#save(IgnoreWarnings));
      else void this.#tellFailure({ errorResponse });
      return undefined;
    } finally {
      hideLoadingPrompt();
    }
  }

  async #tellFailure(failure: ServerErrorOptions) {
    await displayServerError({
      ...failure,
      objectName: 'EditBox (save)',
      whatHappened: `An error occurred while saving the ${this.model.get('Entity')}Attribute.`,
      parentPopup: this,
      showParentAfterOK: true,
    });
  }
}

/** Lets the user edit one attribute value; answers what was saved, or nothing. */
export async function editAttribute(model: AttributeModel, parentPopup?: Popup) {
  const box = new EditBoxView(model, parentPopup);
  box.show();
  return (await box.finished) as string | undefined;
}
