import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { MenuEntry, MenuView } from './menu';

const unread = ({ unread: { unreadCount, hasUrgentMessages } }: MenuView) =>
  unreadCount === 0
    ? nothing
    : html`<span class="chip">${unreadCount}</span>${hasUrgentMessages ? html`<span class="urgent">${icon('urgent')}</span>` : nothing}`;

/** What lies outside the application opens beside it. */
const target = (href: string) => (href.startsWith('#') ? nothing : '_blank');

const entry = (menu: MenuView, { label, icon: picture, href }: MenuEntry) => html`
  <li>
    <a href=${href} target=${target(href)} rel="noopener noreferrer" @click=${menu.choose}>${icon(picture)}<span>${label}</span>${href === '#inbox' ? unread(menu) : nothing}</a>
  </li>`;

export default (menu: MenuView) => html`
  <h1 tabindex="-1">${LocalizedStrings.MobileClient_Literals.VarnholtTitle}</h1>
  <nav><ul>${menu.entries.map(each => entry(menu, each))}</ul></nav>`;
