import type { Guard } from '../../lib/router';
import { LocalizedStrings } from '../../nls/localized-strings';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { MessageBox } from '../../services/message-box';
import { pages } from '../../services/screen';
import { isRefusalPage } from './leave-unsaved';

/** The base of popups that edit a copy of a record; what was changed goes only if the user gives it up. */
export abstract class EditorDialog extends VarnBaseDialog {
  override maxWidth: number | undefined = 450;
  isChanged = false;

  #guardOfPage?: Guard;

  constructor(options: DialogOptions) {
    super(options);
    this.on('activate', () => {
      if (pages.routeLocker === this.#guard) return;
      this.#guardOfPage = pages.routeLocker;
      pages.routeLocker = this.#guard;
    });
  }

  /** Whoever leaves the page, as with a phone's Back, would lose the changes too. */
  readonly #guard = (fragment: string) => {
    if (!this.isChanged || isRefusalPage(fragment)) return this.#guardOfPage?.(fragment) !== false;
    if (this.isOpen && !this.el.inert) void this.cancel();
    return false;
  };

  override finish() {
    super.finish();
    if (pages.routeLocker === this.#guard) pages.routeLocker = this.#guardOfPage;
  }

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
