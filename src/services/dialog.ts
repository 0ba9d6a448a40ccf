import { Popup } from '../lib/popups';
import { popups } from './screen';

type Size = number | string | undefined;
const SIZES = ['minWidth', 'maxWidth', 'minHeight', 'maxHeight'] as const;

export interface DialogOptions {
  /** Hides while the dialog is open. */
  parentPopup?: Popup;
}

/** The base of the application's popups: a class draws itself in `render`, and `show` opens it. */
export abstract class VarnBaseDialog extends Popup {
  /** A tap beside it would lose what the user has entered; menus and lists give way to one. */
  override dismissible = false;
  /** A number is a length in pixels, a text a style length; none, 0 and "" set no limit. */
  minWidth?: Size;
  maxWidth?: Size;
  minHeight?: Size;
  maxHeight?: Size;

  constructor({ parentPopup }: DialogOptions = {}) {
    super(popups);
    this.parentPopup = parentPopup;
  }

  override show() {
    for (const name of SIZES) {
      const size = this[name];
      if (size) this.el.style[name] = typeof size === 'number' ? `${size}px` : size;
    }
    super.show();
  }
}
