import { nothing } from 'lit-html';
import { escapeMarkup } from '../../lib/markup';
import './bitmap.css';
import { drawOnce, type IconName, iconMarkup } from './icon';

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

const nameOf = (bitmapName = '') => bitmapName.replace(/^Icon/, '');

/** Says what a picture shows. */
export const bitmapText = (bitmapName?: string) => nameOf(bitmapName).replace(/([a-z])([A-Z])/g, '$1 $2');

const markAt = (place: string, content = '') => `<span class="mark ${place}">${content}</span>`;

function draw(name: string, kind: IconName) {
  const [, mark, stateTone = ''] = STATES.find(([part]) => name.includes(part)) ?? [];
  const tone = name.includes('Overdue') ? 'bad' : stateTone;
  return `
    <span class="bitmap ${tone}" role="img" aria-label="${escapeMarkup(bitmapText(name))}">
      ${iconMarkup(kind)}
      ${mark ? markAt('', iconMarkup(mark)) : ''}
      ${name.endsWith('Hourglass') ? markAt('upper', iconMarkup('hourglass')) : ''}
      ${name.endsWith('Blue') ? markAt('upper new') : ''}
    </span>`;
}

/** The picture that the web service names for a record or store; marks, not colours alone, tell how it stands. */
export function bitmap(bitmapName?: string) {
  const name = nameOf(bitmapName);
  const [, kind] = KINDS.find(([start]) => name.startsWith(start)) ?? [];
  return kind ? drawOnce(`Icon${name}`, () => draw(name, kind)) : nothing;
}
