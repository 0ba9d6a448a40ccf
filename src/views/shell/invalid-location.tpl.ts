import { html } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';

export default () => {
  const texts = LocalizedStrings.DesktopClient_Views;
  return html`
    <main>
      <section class="card notice">
        <h1>${texts.InvalidLocationView_Title}</h1>
        <p>${markup(texts.InvalidLocationView_Text)}</p>
      </section>
    </main>`;
};
