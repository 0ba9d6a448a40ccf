import dayjs from 'dayjs';
import type { TimeLocation } from '../../models/punch';
import { getGreatCircleDistanceInMiles } from './distance';

const MILES_PER_METRE = 0.000621371;
const MILLISECS_PER_SECOND = 1000;

/** Of a store; many are not known. */
export interface Coordinates {
  Latitude?: number | null;
  Longitude?: number | null;
}

interface Spot {
  latitude: number;
  longitude: number;
  /** Metres. */
  accuracy: number;
}

type Compliance = Pick<TimeLocation, 'LocationCompliance'> & Partial<Pick<TimeLocation, 'ComplianceDistance'>>;

/** Whether a device was at the store, in favour of the employee as far as its position is inaccurate. */
export function complianceOf(spot: Spot, store: Coordinates, limitMiles: number): Compliance {
  const { Latitude, Longitude } = store;
  const isKnown = Latitude && Longitude && spot.latitude && spot.longitude;
  if (!isKnown || Number.isNaN(limitMiles)) return { LocationCompliance: 'Unknown' };
  const miles = getGreatCircleDistanceInMiles(spot.latitude, spot.longitude, Latitude, Longitude);
  const ComplianceDistance = Math.max(0, miles - spot.accuracy * MILES_PER_METRE).toFixed(1);
  const isNear = Number(ComplianceDistance) <= limitMiles;
  return { LocationCompliance: isNear ? 'Compliant' : 'Non-Compliant', ComplianceDistance };
}

/** A device may answer with a position that it had taken long before the punch. */
export const isFresh = (positionTime: number, punchTime: string, maximumAgeSeconds: number) =>
  positionTime + maximumAgeSeconds * MILLISECS_PER_SECOND > dayjs(punchTime).valueOf();
