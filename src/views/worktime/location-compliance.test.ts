import { expect, test } from 'vitest';
import { complianceOf, isFresh } from './location-compliance';

const STORE = { Latitude: 41.88, Longitude: -87.63 };
const DEGREES_PER_MILE = 180 / Math.PI / 3959;

const northOfStore = (miles: number, accuracy = 0) => ({
  latitude: STORE.Latitude + miles * DEGREES_PER_MILE,
  longitude: STORE.Longitude,
  accuracy,
});

test.each([
  ['less than its accuracy away', 0.05, 100, 0.5, 'Compliant', '0.0'],
  ['rounded down to the limit', 0.24, 0, 0.2, 'Compliant', '0.2'],
  ['rounded up above the limit', 0.26, 0, 0.25, 'Non-Compliant', '0.3'],
  ['within the limit by its accuracy', 0.6, 161, 0.5, 'Compliant', '0.5'],
  ['far away', 12.34, 5, 0.5, 'Non-Compliant', '12.3'],
])('a device %s', (_case, miles, accuracy, limit, LocationCompliance, ComplianceDistance) =>
  expect(complianceOf(northOfStore(miles, accuracy), STORE, limit)).toEqual({ LocationCompliance, ComplianceDistance }),
);

test.each([
  ['the store', northOfStore(0), { Latitude: 0, Longitude: -87 }, 0.5],
  ['the device', { latitude: 41, longitude: 0, accuracy: 5 }, STORE, 0.5],
  ['the limit', northOfStore(0), STORE, Number.NaN],
])('without %s nothing is said', (_case, spot, store, limit) =>
  expect(complianceOf(spot, store, limit)).toEqual({ LocationCompliance: 'Unknown' }),
);

test('a position as old as the limit is too old', () => {
  const punched = '2024-07-04T12:00:00-05:00';
  const limit = Date.parse(punched) - 60_000;
  expect([isFresh(limit, punched, 60), isFresh(limit + 1, punched, 60)]).toEqual([false, true]);
});
