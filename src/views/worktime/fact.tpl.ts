import { html, nothing } from 'lit-html';
import { toPlain } from '../../lib/plain';
import type { TimeLocation } from '../../models/punch';
import { locationIcon, locationIconOf } from './location-icon';

/** A recorded value beside its name. */
export const fact = (label: string, value: unknown) => html`
  <div class="fact"><span>${label}</span><span class="value">${value}</span></div>`;

function pinOf(picture: string, punch: unknown) {
  if (!punch) return locationIcon('timewithoutpunch');
  if (picture.includes('Green')) return locationIcon('punchwithlocation');
  const { Location } = toPlain(punch) as { Location?: Partial<TimeLocation> };
  return locationIcon('punchwithalert', locationIconOf(Location) ?? 'punchwithoutlocation');
}

/** Tells whether a time was punched at the store, and explains it at a tap; `picture` is the record's own name for it. */
export const pushPin = (picture: string, punch: unknown, explain: () => void) =>
  picture ? html`<button class="plain" @click=${explain}>${pinOf(picture, punch)}</button>` : nothing;
