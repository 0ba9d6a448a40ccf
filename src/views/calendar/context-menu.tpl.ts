import { html, nothing } from 'lit-html';
import { openLinkOutside } from '../../services/links';
import { icon } from '../common/icon';
import { summaryCard } from '../common/tcc';
import type { ContextMenuDialog } from './context-menu';
import type { MenuEntry } from './context-menu-entries';

function entryRow(menu: ContextMenuDialog, { label, icon: picture, action, href, isDisabled }: MenuEntry) {
  const content = html`${icon(picture)}<span class="grow">${label}</span>`;
  if (href) {
    return html`<a class="row" href=${href} target="_blank" rel="noopener noreferrer" @click=${openLinkOutside}>${content}</a>`;
  }
  return html`<button class="row" ?disabled=${isDisabled} @click=${() => action && menu.choose(action)}>${content}</button>`;
}

const relatedCard = ({ related, relatedHeader }: ContextMenuDialog) =>
  related ? html`<section class="related"><h2>${relatedHeader}</h2>${summaryCard(related)}</section>` : nothing;

export default (menu: ContextMenuDialog) => html`
  <div id="context-menu-subject" tabindex="-1">
    ${summaryCard(menu.model, { HideStoreInfo: menu.options.HideStoreInfo })}
  </div>
  ${relatedCard(menu)}
  <ul class="rows">${menu.entries.map(entry => html`<li>${entryRow(menu, entry)}</li>`)}</ul>`;
