import { sameKey } from '../../lib/address';
import type { AddressModel, Place } from '../../models/address';
import type { TravelModel } from '../../models/travel';

export type TravelEnd = 'from' | 'to';

export const addressOf = (travel: TravelModel, end: TravelEnd) =>
  travel.get(end === 'from' ? 'FromAddress' : 'ToAddress');

/** Lets a travel start or end at the address. To or from a home or a hotel it counts as a commute. */
export function chooseAddress(travel: TravelModel, end: TravelEnd, address: AddressModel, homes: readonly Place[]) {
  const isHome = (place?: AddressModel) => homes.some(({ id }) => sameKey(id, place?.id));
  travel.changedAfterFetch = true;
  if (end === 'from') {
    travel.isUserSelectedFromAddress = true;
    travel.set({ FromAddress: address, IsFromMyHome: isHome(address) });
  } else {
    travel.isUserSelectedToAddress = true;
    travel.set({ ToAddress: address, IsToMyHome: isHome(address) });
  }
  if (travel.get('IsMileageOrTimeLocked')) return;
  const places = [travel.get('FromAddress'), travel.get('ToAddress')];
  travel.set(
    'Commute',
    places.some(place => place?.get('IsHotel') || isHome(place)),
  );
}
