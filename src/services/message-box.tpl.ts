import { html } from 'lit-html';
import { markup } from '../lib/markup';
import type { MessageBoxData } from './message-box';

const firstLook = ({ options }: MessageBoxData) => (options.ShowDiscardChangesButton ? 'stop' : 'main');

export default (box: MessageBoxData) => html`
  <h1 tabindex="-1">${markup(box.options.HeaderText)}</h1>
  <div class="message" tabindex="0">${markup(box.options.MessageText)}</div>
  ${
    box.options.ShowCheckBox
      ? html`
        <label class="check">
          <input type="checkbox" @change=${(event: Event) => {
            box.isChecked = (event.target as HTMLInputElement).checked;
          }}>
          ${box.options.CheckBoxText}
        </label>`
      : ''
  }
  <div class=${box.options.UseRetryIgnoreLabels ? 'buttons side-by-side' : 'buttons'}>
    ${box.buttons.map(
      (button, index) => html`
        <button class=${index === 0 ? firstLook(box) : ''} @click=${() => box.press(button)}>${button.label}</button>`,
    )}
  </div>`;
