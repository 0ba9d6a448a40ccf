import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { PageView } from '../common/page';
import { appAddresses } from './app-addresses';
import { newVersionLink } from './app-links';

/** The web service no longer talks to this version; the newest one is a tap away. */
export class OutdatedView extends PageView {
  override headerConfig = { show: false };

  render() {
    const texts = LocalizedStrings.MobileClient_Views;
    this.draw(html`
      <main>
        <section class="card notice">
          <h1>${texts.OutdatedView_Header}</h1>
          <p>${texts.OutdatedView_Prompt}</p>
          ${newVersionLink(appAddresses())}
        </section>
      </main>`);
  }
}
