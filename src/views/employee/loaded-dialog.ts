import { type AskOptions, ask, carryOut } from '../../services/ask';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';

export interface LoadedDialogOptions extends DialogOptions {
  /** A link from outside waits for it; after a failure it hears nothing, and the user is led back. */
  callback?(answer: 'ok' | 'unauth'): void;
}

/** The base of popups that open with their data, and only if the user may see it. */
export abstract class LoadedDialog extends VarnBaseDialog {
  override deferShow = true;
  override minWidth = 300;
  override maxWidth = 400;

  /** The request answers whether the user may see what it has fetched. */
  protected async load(
    request: () => Promise<boolean>,
    failure: AskOptions,
    callback: LoadedDialogOptions['callback'],
  ) {
    const goesBack = callback !== undefined;
    const isAllowed = await ask(request, { ...failure, goesBack, parentPopup: this.parentPopup });
    if (isAllowed) this.deferShow = false;
    else this.cancelShow();
    if (isAllowed !== undefined) callback?.(isAllowed ? 'ok' : 'unauth');
  }

  /** After a save: the popup shows what there is now, and its opener will learn of it. */
  protected async reload(request: () => Promise<unknown>, failure: AskOptions) {
    this.dialogResult = true;
    const options = { ...failure, parentPopup: this, isAskedOnce: true };
    if (await carryOut(request, options)) this.render();
  }
}
