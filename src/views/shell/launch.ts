import { html } from 'lit-html';
import { clock } from '../../lib/clock';
import { PageView } from '../common/page';

const OPENING_DELAY_MS = 3000;

/** A popup that a link from outside has asked for; it loads its own data first. */
export interface LaunchedDialog {
  show(): void;
}

/** An empty page under a popup that was opened from outside. */
export class LaunchPage extends PageView {
  constructor(private readonly dialog?: LaunchedDialog) {
    super();
  }

  render() {
    this.draw(html`<main></main>`);
    void clock.wait(OPENING_DELAY_MS).then(() => this.dialog?.show()); // wherever the user is by then
  }
}
