import { html, nothing } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { AcknowledgeView } from './acknowledge';

export default (page: AcknowledgeView) => {
  const texts = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  const clauses = [
    texts.Template_LoginAcknowledgement_Clause1_Mobile,
    texts.Template_LoginAcknowledgement_Clause2_Mobile,
    texts.Template_LoginAcknowledgement_Clause3,
    texts.Template_LoginAcknowledgement_Clause4,
    texts.Template_LoginAcknowledgement_Clause5_Mobile,
    texts.Template_LoginAcknowledgement_Clause6_Mobile,
  ];
  const notice = (header: string, text: string) => html`
    <section class="card padded">
      <h2>${markup(header)}</h2>
      <p>${markup(text)}</p>
    </section>`;
  return html`
    <main class="acknowledge">
      <section class="card padded">
        <h1>${markup(texts.Template_LoginAcknowledgement_HeaderText)}</h1>
        <p>${markup(texts.Template_LoginAcknowledgement_OpeningText)}</p>
        <ol>${clauses.map(clause => html`<li>${markup(clause)}</li>`)}</ol>
        <p>${markup(texts.Template_LoginAcknowledgement_ClosingText_Mobile)}</p>
      </section>
      ${
        page.isTracked
          ? notice(
              texts.Template_GeographicLocationTrackingAcknowledgement_HeaderText,
              texts.Template_LoginAcknowledgement_GeographicLocationTracking_Mobile,
            )
          : nothing
      }
      ${notice(
        texts.Template_ForIndividualsNotEmployedByBrennholm_Header,
        texts.Template_ForIndividualsNotEmployedByBrennholm_BodyText,
      )}
    </main>
    <footer class="actions">
      <button @click=${page.cancel}>${texts.Template_LoginAcknowledgement_btnCancelText}</button>
      <button class="main" @click=${page.accept}>${texts.Template_LoginAcknowledgement_btnIUnderstandText}</button>
    </footer>`;
};
