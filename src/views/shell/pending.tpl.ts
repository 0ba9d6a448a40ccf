import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';

export default (page: { name: string }) => html`
  <main>
    <section class="card notice">
      <h1>${LocalizedStrings.MobileClient_Literals.ComingSoon_Title_Msg}</h1>
      <p>${page.name}</p>
    </section>
  </main>`;
