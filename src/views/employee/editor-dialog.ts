import { LocalizedStrings } from '../../nls/localized-strings';
import { VarnBaseDialog } from '../../services/dialog';
import { MessageBox } from '../../services/message-box';

/** The base of popups that edit a copy of a record; what was changed goes only if the user gives it up. */
export abstract class EditorDialog extends VarnBaseDialog {
  override dismissible = false;
  override isAwaited = true;
  override maxWidth = 450;
  isChanged = false;

  async cancel() {
    if (!this.isChanged) return this.end();
    const { DiscardChangesHeader, DiscardChangesPrompt } = LocalizedStrings.MobileClient_Literals;
    const options = { parentPopup: this, ShowDiscardChangesButton: true };
    if (await MessageBox.confirm(DiscardChangesHeader, DiscardChangesPrompt, options)) this.end();
  }

  /** Unlike a close, it brings back the parent also when a message covers the editor. */
  protected end() {
    this.finish();
    this.showNext(true);
  }
}
