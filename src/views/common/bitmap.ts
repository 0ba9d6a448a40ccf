import { html, nothing } from 'lit-html';
import './bitmap.css';
import { type IconName, icon } from './icon';

/** How a picture's name begins: what the record is. The first that fits counts. */
const KINDS: [start: string, picture: IconName][] = [
  ['CallReport', 'store'],
  ['Training', 'training'],
  ['Travel', 'travel'],
  ['TimeOff', 'timeOff'],
  ['Time', 'clock'],
  ['Unavailability', 'unavailable'],
  ['Store', 'store'],
];

type Tone = 'good' | 'warn' | 'bad' | 'quiet';

/** What the rest of the name tells: how the record stands. */
const STATES: [part: string, mark: IconName, tone: Tone][] = [
  ['SkipRequested', 'help', 'warn'],
  ['SkipApproved', 'skip', 'quiet'],
  ['SkipDenied', 'cross', 'bad'],
  ['NonCompliant', 'warning', 'bad'],
  ['Lock', 'lock', 'quiet'],
  ['Completed', 'check', 'good'],
  ['Provisional', 'help', 'warn'],
  ['Requested', 'help', 'warn'],
  ['Pending', 'more', 'warn'],
  ['Approved', 'check', 'good'],
  ['Closed', 'cross', 'bad'],
  ['Deleted', 'cross', 'bad'],
  ['Future', 'clock', 'quiet'],
  ['Overdue', 'warning', 'bad'],
];

const inWords = (name: string) => name.replace(/([a-z])([A-Z])/g, '$1 $2');

/** The picture that the web service names for a record or store; marks, not colours alone, tell how it stands. */
export function bitmap(bitmapName = '') {
  const name = bitmapName.replace(/^Icon/, '');
  const [, kind] = KINDS.find(([start]) => name.startsWith(start)) ?? [];
  if (!kind) return nothing;
  const [, mark, stateTone = ''] = STATES.find(([part]) => name.includes(part)) ?? [];
  const tone = name.includes('Overdue') ? 'bad' : stateTone;
  return html`
    <span class=${`bitmap ${tone}`} role="img" aria-label=${inWords(name)}>
      ${icon(kind)}
      ${mark ? html`<span class="mark">${icon(mark)}</span>` : nothing}
      ${name.endsWith('Hourglass') ? html`<span class="mark upper">${icon('hourglass')}</span>` : nothing}
      ${name.endsWith('Blue') ? html`<span class="mark upper new"></span>` : nothing}
    </span>`;
}
