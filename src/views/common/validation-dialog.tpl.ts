import { html, nothing } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { ValidationDialog } from './validation-dialog';

export default (dialog: ValidationDialog) => {
  const texts = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1 tabindex="-1">${dialog.hasErrors ? texts.ValidationErrors : texts.ValidationWarnings}</h1>
    <ul class="findings">
      ${dialog.listed.map(({ Message }) => html`<li>${markup(Message)}</li>`)}
    </ul>
    <div class="buttons">
      <button class="main" @click=${dialog.accept}>${texts.OK}</button>
      ${dialog.hasErrors ? nothing : html`<button @click=${dialog.cancel}>${texts.Cancel}</button>`}
    </div>`;
};
