import { mapLink } from '../../device/opening';
import { IsAndroid } from '../../device/platform';
import type { StoreJobAssignment } from '../../models/assignment-data';

export type Place = Partial<StoreJobAssignment['Address']>;

const isGiven = (value: unknown) => value != null && value !== '';

/** Leads to a place on the map: to its coordinates, 0 included, or else to its address, by its first line or all. */
export function placeLink(
  { Latitude, Longitude, Address1 = '', City = '', State = '', PostalCode = '' }: Place = {},
  lines = [Address1],
) {
  if (isGiven(Latitude) && isGiven(Longitude)) return mapLink(`${Latitude},+${Longitude}`);
  return mapLink(`${[...lines, City].join(',+')}${IsAndroid() ? ',+' : ', '}${[State, PostalCode].join(' ')}`);
}
