import { html } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { PageView } from '../common/page';

/** Answers a link that leads nowhere. */
export class InvalidLocationPage extends PageView {
  render() {
    const texts = LocalizedStrings.DesktopClient_Views;
    this.draw(html`
      <main>
        <section class="card notice">
          <h1>${texts.InvalidLocationView_Title}</h1>
          <p>${markup(texts.InvalidLocationView_Text)}</p>
        </section>
      </main>`);
  }
}
