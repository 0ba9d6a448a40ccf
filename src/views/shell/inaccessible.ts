import { html } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { PageView } from '../common/page';

/** Says that the user may not see a page; the menu leads to those that are allowed. */
export class InaccessiblePage extends PageView {
  render() {
    const texts = LocalizedStrings.MobileClient_Views;
    this.draw(html`
      <main>
        <section class="card notice">
          <div>${markup(texts.UnauthorizedView_Title)}</div>
          <div>${markup(texts.UnauthorizedView_Text)}</div>
        </section>
      </main>`);
  }
}
