import { isLocationAuthorised, isLocationEnabled, position } from '../../device/location';
import { isApp } from '../../device/platform';
import { AppModel } from '../../models/app';
import type { PunchModel } from '../../models/punch';
import { FormatOffsetDateTime } from '../../services/format';
import { complianceOf, isFresh } from './location-compliance';
import type { StoreLocation } from './punch-recording';

/** Why a punch has no position of use. */
export type LocationFailure = 'LocationEnabled' | 'LocationAuthorized' | 'CurrentPosition';

type Position = Awaited<ReturnType<typeof position>>;

const MILLISECS_PER_SECOND = 1000;

/** A setting in seconds. */
export const millisecs = (setting: string, fallbackSeconds: number) =>
  AppModel.featureNumber(setting, fallbackSeconds) * MILLISECS_PER_SECOND;

function askPosition(isPeriodic: boolean, isRetry: boolean) {
  const patience = (isPeriodic ? 0.5 : 1) * (isRetry ? 2 : 1);
  return position({
    highAccuracy: !isPeriodic,
    timeoutMs: millisecs('GeoLoc_Param_Timeout_Seconds', 10) * patience,
    maximumAgeMs: millisecs('GeoLoc_Param_MaximumAge_Seconds', 0),
  });
}

/** What a punch tells of a position. */
export function describePosition(found: Position, store?: StoreLocation) {
  return {
    Latitude: found.latitude,
    Longitude: found.longitude,
    LatLonAccuracy: found.accuracy,
    Altitude: found.altitude,
    AltitudeAccuracy: found.altitudeAccuracy,
    Heading: found.heading,
    Speed: found.speed,
    CoordsDateTime: FormatOffsetDateTime(found.time),
    ...complianceOf(found, store?.Address ?? {}, AppModel.featureNumber('Location_Compliance_Distance_In_Miles')),
  };
}

/** What the device says about its location services; a question that it cannot answer changes nothing. */
async function diagnose(punch: PunchModel): Promise<LocationFailure> {
  const location = punch.get('Location');
  if (isApp()) {
    const LocationEnabled = await isLocationEnabled().catch(() => undefined);
    const LocationAuthorized = await isLocationAuthorised().catch(() => undefined);
    if (LocationEnabled !== undefined) location.set({ LocationEnabled });
    if (LocationAuthorized !== undefined) location.set({ LocationAuthorized });
    if (LocationAuthorized === false) return 'LocationAuthorized';
    if (LocationEnabled === false) return 'LocationEnabled';
  }
  return 'CurrentPosition';
}

/** Writes into the punch where it is made; the answer says why that is not known. */
export async function locatePunch(punch: PunchModel, store?: StoreLocation, isRetry = false) {
  const location = punch.get('Location');
  try {
    const found = await askPosition(punch.get('Type') === 'Periodic', isRetry);
    location.set({ LocationEnabled: true, LocationAuthorized: true, TimeoutExpired: false });
    const cacheAge = AppModel.featureNumber('GeoLoc_Max_Cache_Age_Seconds', 60);
    if (!isFresh(found.time, location.get('ClientDateTime'), cacheAge)) return 'CurrentPosition';
    location.set(describePosition(found, store));
    return undefined;
  } catch (error) {
    if ((error as { code?: unknown }).code === 'timeout') location.set('TimeoutExpired', true);
    return diagnose(punch);
  }
}
