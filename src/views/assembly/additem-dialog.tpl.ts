import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { AddAssemblyItemDialog } from './additem-dialog';

export default (dialog: AddAssemblyItemDialog) => {
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1>${LocalizedStrings.MobileClient_Views.AssemblyAddItemDialog_AddItem}</h1>
    ${dialog.list.el}
    <div class="buttons side-by-side">
      <button class="main" @click=${dialog.accept}>${OK}</button>
      <button @click=${() => dialog.close()}>${Cancel}</button>
    </div>`;
};
