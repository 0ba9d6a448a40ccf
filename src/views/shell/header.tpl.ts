import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { HeaderData } from './header';

const menu = ({ openMenu }: HeaderData, picture: 'menu' | 'more') => html`
  <button class="plain" aria-label=${LocalizedStrings.MobileClient_Views.Header_Menu} @click=${openMenu}>${icon(picture)}</button>`;

function start(header: HeaderData) {
  const { Back } = LocalizedStrings.MobileClient_Literals;
  if (header.config.backBtn) return html`<button class="plain back" aria-label=${Back}>${icon('back')}</button>`;
  return header.config.menuBtn ? menu(header, 'menu') : html`<span></span>`;
}

function mail({ config, isOnline, unread }: HeaderData) {
  if (!config.mailBtn || !isOnline || unread.unreadCount === 0) return html`<span></span>`;
  const name = LocalizedStrings['Strings_Kelterra.Controls.Messaging.Silverlight'].InboxPage_lblDividerContent;
  return html`
    <a class="plain mail" href="#inbox" aria-label=${`${name} ${unread.unreadCount}`}>
      ${icon('mail')}<span class="count">${unread.unreadCount}</span>
      ${unread.hasUrgentMessages ? html`<span class="urgent">${icon('urgent')}</span>` : nothing}
    </a>`;
}

/** The mail; a page without it has room for the menu beside its way back. */
function end(header: HeaderData) {
  const { backBtn, menuBtn, mailBtn } = header.config;
  return backBtn && menuBtn && !mailBtn ? menu(header, 'more') : mail(header);
}

export default (header: HeaderData) =>
  header.config.show
    ? html`${start(header)}<h1 class="title" tabindex="-1">${header.title}</h1>${end(header)}`
    : html``;
