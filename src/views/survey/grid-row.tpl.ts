import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { GridRowView } from './grid-row';

export default ({ options, list, validateAndClose, close }: GridRowView) => {
  const { SurveyFormEditorPage_btnCloseContent } = LocalizedStrings['Strings_Kelterra.Controls.QandA.Silverlight'];
  return html`
    <header class="bar row-label"><h1 class="title" tabindex="-1">${options.RowLabel}</h1></header>
    <main>${list}</main>
    <footer class="actions">
      ${
        options.HideDoneButton
          ? html`<button @click=${close}>${LocalizedStrings.MobileClient_Literals.Cancel}</button>`
          : html`<button class="main" @click=${validateAndClose}>${SurveyFormEditorPage_btnCloseContent}</button>`
      }
    </footer>`;
};
