import { Capacitor } from '@capacitor/core';
import { Geolocation, type PermissionStatus } from '@capacitor/geolocation';
import { absent } from './absent';
import { isApp } from './platform';

/** A browser fetches this plugin with the first call, and by the first punch the connection may be gone. */
if (!Capacitor.isNativePlatform()) void Geolocation.checkPermissions().catch(() => undefined);

const SERVICES_OFF = 'OS-PLUG-GLOC-0007';
/** The browser's code and Android's. */
const TIMED_OUT: (string | number | undefined)[] = [3, 'OS-PLUG-GLOC-0010'];
/** A browser counts the time only from the user's permission on, and iOS not at all. */
const PERMISSION_MS = 30_000;

const codeOf = (error: unknown) => (error as { code?: string | number }).code;
const timeout = () => Object.assign(new Error('The position took too long.'), { code: 'timeout' });

interface PositionOptions {
  highAccuracy: boolean;
  timeoutMs: number;
  maximumAgeMs: number;
}

export const canLocate = () => 'geolocation' in navigator;

/** Where the device is now; a failure for lack of time has the code "timeout". */
export async function position({ highAccuracy, timeoutMs, maximumAgeMs }: PositionOptions) {
  let timer = 0;
  const tooLate = new Promise<never>((_, reject) => {
    timer = window.setTimeout(() => reject(timeout()), timeoutMs + PERMISSION_MS);
  });
  const options = { enableHighAccuracy: highAccuracy, timeout: timeoutMs, maximumAge: maximumAgeMs };
  try {
    const { coords, timestamp } = await Promise.race([Geolocation.getCurrentPosition(options), tooLate]);
    return {
      latitude: coords.latitude,
      longitude: coords.longitude,
      accuracy: coords.accuracy ?? 0,
      altitude: coords.altitude ?? null,
      altitudeAccuracy: coords.altitudeAccuracy ?? null,
      heading: coords.heading ?? null,
      speed: coords.speed ?? null,
      time: timestamp,
    };
  } catch (error) {
    throw TIMED_OUT.includes(codeOf(error)) ? timeout() : error;
  } finally {
    clearTimeout(timer);
  }
}

async function permissions(): Promise<PermissionStatus> {
  if (!isApp()) throw absent('The location diagnosis');
  return Geolocation.checkPermissions();
}

export async function isLocationEnabled() {
  try {
    await permissions();
    return true;
  } catch (error) {
    if (codeOf(error) === SERVICES_OFF) return false;
    throw error;
  }
}

export async function isLocationAuthorised() {
  const { location, coarseLocation } = await permissions();
  return location === 'granted' || coarseLocation === 'granted';
}

/** "not_determined" while the user has not been asked. */
export async function authorisationStatus() {
  const { location } = await permissions();
  return location.startsWith('prompt') ? 'not_determined' : location;
}

export async function requestAuthorisation() {
  await Geolocation.requestPermissions();
}
