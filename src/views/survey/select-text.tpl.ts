import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { MLKitPluginSelectTextDialog } from './select-text';

export default (dialog: MLKitPluginSelectTextDialog) => {
  const { OK, Cancel, Clear } = LocalizedStrings.MobileClient_Literals;
  const { selectLabel } = dialog.options;
  return html`
    <h1 tabindex="-1">${selectLabel}</h1>
    ${dialog.photo.el}
    <div class="with-button">
      <textarea aria-label=${selectLabel} rows="1"></textarea>
      <button class="plain" aria-label=${Clear} @click=${dialog.clear}>${icon('cross')}</button>
    </div>
    <div class="buttons side-by-side">
      <button class="main" @click=${dialog.accept}>${OK}</button>
      <button @click=${dialog.cancel}>${Cancel}</button>
    </div>`;
};
