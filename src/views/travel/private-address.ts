import { html } from 'lit-html';
import { timeTexts } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { EditorDialog } from '../common/editor-dialog';
import { AddressControlView } from './address-editor';

/** Adds or edits a work location that the user has entered; opens once it is loaded. */
export class PrivateAddressDialog extends EditorDialog {
  readonly id = 'pupPrivateAddress';
  override deferShow = true;
  override minWidth = 280;
  override maxWidth = 400;
  readonly #editor: AddressControlView;

  constructor({ addressNo = 0 }: { addressNo?: number }) {
    super({});
    reportAppActionLog(ActionLevel.dialog, ['Dialog', 'PrivateAddressDialog']);
    this.#editor = this.own(new AddressControlView({ addressNo, parentPopup: this, IsPrivate: true }));
    void this.#load();
  }

  async #load() {
    if (await this.#editor.loadViewData()) this.deferShow = false;
    else this.cancelShow();
  }

  render() {
    const texts = timeTexts();
    this.#editor.render();
    this.draw(html`
      <h1 tabindex="-1">${
        this.#editor.isNew
          ? texts.dlg_PrivateAddress_hdrAddNewPrivateAddress_Text
          : texts.dlg_PrivateAddress_hdrEditExistingPrivateAddress_Text
      }</h1>
      ${this.#editor.el}`);
  }
}
