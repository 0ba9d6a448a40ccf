import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { PageView } from '../common/page';
import { appAddresses } from './app-addresses';
import { downloadAppLink } from './app-links';

/** Leads to the application for the user's phone. */
export class GetTheAppPage extends PageView {
  override headerConfig = { mailBtn: false };

  render() {
    this.draw(html`
      <main>
        <section class="card notice">
          <h1>${LocalizedStrings.MobileClient_Views.GetTheAppView_Header}</h1>
          ${downloadAppLink(appAddresses())}
        </section>
      </main>`);
  }
}
