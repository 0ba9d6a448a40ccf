import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { GridRowView } from './grid-row';

export default ({ options, list, validateAndClose, close }: GridRowView) => {
  const { SurveyFormEditorPage_btnCloseContent } = LocalizedStrings['Strings_Kelterra.Controls.QandA.Silverlight'];
  return html`
    <div class="bar row-label"><h1 class="title">${options.RowLabel}</h1></div>
    <main>${list}</main>
    <footer class="actions">
      ${
        options.HideDoneButton
          ? html`<button @click=${close}>${LocalizedStrings.MobileClient_Literals.Cancel}</button>`
          : html`<button class="main" @click=${validateAndClose}>${SurveyFormEditorPage_btnCloseContent}</button>`
      }
    </footer>`;
};
