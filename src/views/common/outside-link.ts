import { html, nothing } from 'lit-html';
import { mayOpen } from '../../device/opening';
import { openLinkOutside } from '../../services/links';

/** Leads out of the client; an address that is no such place leaves the content without a link. */
export function outsideLink(address: string, content: unknown) {
  if (!mayOpen(address)) return content;
  const target = address.startsWith('http') ? '_blank' : nothing; // mail and telephone need no window
  return html`<a href=${address} target=${target} rel="noopener noreferrer" @click=${openLinkOutside}>${content}</a>`;
}
