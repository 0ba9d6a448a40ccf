import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { PendingPage } from './pending';

export default (page: PendingPage) => html`
  <main>
    <section class="card notice">
      <h1>${LocalizedStrings.MobileClient_Literals.ComingSoon_Title_Msg}</h1>
      <p>${page.name}</p>
    </section>
  </main>`;
