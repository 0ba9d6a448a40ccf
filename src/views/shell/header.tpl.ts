import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { HeaderData } from './header';

function start({ config, openMenu }: HeaderData) {
  const { Back } = LocalizedStrings.MobileClient_Literals;
  if (config.backBtn) return html`<button class="plain back" aria-label=${Back}>${icon('back')}</button>`;
  if (!config.menuBtn) return html`<span></span>`;
  return html`<button class="plain" aria-label="Menu" aria-controls="left-panel" @click=${openMenu}>${icon('menu')}</button>`;
}

function mail({ config, isOnline, unread }: HeaderData) {
  if (!config.mailBtn || !isOnline || unread.unreadCount === 0) return html`<span></span>`;
  const name = LocalizedStrings['Strings_Kelterra.Controls.Messaging.Silverlight'].InboxPage_lblDividerContent;
  return html`
    <a class="plain mail" href="#inbox" aria-label=${`${name} (${unread.unreadCount})`}>
      ${icon('mail')}<span class="count">${unread.unreadCount}</span>
      ${unread.hasUrgentMessages ? html`<span class="urgent">${icon('urgent')}</span>` : nothing}
    </a>`;
}

export default (header: HeaderData) =>
  header.config.show ? html`${start(header)}<span class="title">${header.title}</span>${mail(header)}` : html``;
