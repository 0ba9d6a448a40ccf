import { html, nothing } from 'lit-html';
import type { TimeLocation } from '../../models/punch';
import { LocalizedStrings } from '../../nls/localized-strings';
import { type IconName, icon } from '../common/icon';
import './punches.css';

/** How a punch, or a whole list of them, stands to the store. */
export type LocationIcon =
  'punchwithlocation' | 'punchwithalert' | 'punchwithwarning' | 'punchwithoutlocation' | 'timewithoutpunch';

type Meaning =
  | 'StartStopWorkTimeView_CauseCompliant_Title'
  | 'StartStopWorkTimeView_CauseTooFarFromStore_Title'
  | 'StartStopWorkTimeView_CauseStoreLocation_Title'
  | 'StartStopWorkTimeView_CauseManuallyEdited_Title'
  | 'DeviceCouldNotGetLocation_HeaderText';

const pictures: Record<LocationIcon, [IconName, Meaning]> = {
  punchwithlocation: ['located', 'StartStopWorkTimeView_CauseCompliant_Title'],
  punchwithalert: ['tooFar', 'StartStopWorkTimeView_CauseTooFarFromStore_Title'],
  punchwithwarning: ['storeUnlocated', 'StartStopWorkTimeView_CauseStoreLocation_Title'],
  punchwithoutlocation: ['unlocated', 'DeviceCouldNotGetLocation_HeaderText'],
  timewithoutpunch: ['tooFar', 'StartStopWorkTimeView_CauseManuallyEdited_Title'],
};

/** The picture with its colour, and its meaning as a text for screen readers; one picture may stand for several. */
export function locationIcon(name: LocationIcon | undefined, told = name) {
  if (!name || !told) return nothing;
  const [picture] = pictures[name];
  const [, meaning] = pictures[told];
  return html`<span class=${name} role="img" aria-label=${LocalizedStrings.MobileClient_Views[meaning]}>${icon(picture)}</span>`;
}

/** Nothing for a punch of an employee who did not agree to be located. */
export function locationIconOf(location: Partial<TimeLocation> = {}): LocationIcon | undefined {
  if (location.OptedIn !== true) return undefined;
  if (location.LocationCompliance === 'Compliant') return 'punchwithlocation';
  if (location.LocationCompliance === 'Non-Compliant') return 'punchwithalert';
  const isLocated = location.LocationCompliance === 'Unknown' && location.Latitude && location.Longitude;
  return isLocated ? 'punchwithwarning' : 'punchwithoutlocation';
}
