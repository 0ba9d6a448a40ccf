import { html, nothing } from 'lit-html';
import { locationIcon } from './location-icon';

/** A recorded value beside its name. */
export const fact = (label: string, value: unknown) => html`
  <div class="fact"><span>${label}</span><span class="value">${value}</span></div>`;

/** Tells whether a time was punched at the store, and explains it at a tap; `picture` is the record's own name for it. */
export function pushPin(picture: string, punch: unknown, explain: () => void) {
  if (!picture) return nothing;
  const badNews = punch ? 'punchwithalert' : 'timewithoutpunch';
  return html`
    <button class="plain" @click=${explain}>
      ${locationIcon(picture.includes('Green') ? 'punchwithlocation' : badNews)}
    </button>`;
}
