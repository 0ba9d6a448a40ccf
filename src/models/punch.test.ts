import { expect, test } from 'vitest';
import type { Input } from '../lib/record';
import { PunchModel, type TimeLocation } from './punch';

const located = { OptedIn: true, Latitude: 1, Longitude: 1 };

test.each<[Input<TimeLocation>, object]>([
  [
    { LocationCompliance: 'Non-Compliant', ComplianceDistance: '2.4' },
    { type: 'Alert', value: '2.4' },
  ],
  [
    { LocationCompliance: 'Unknown', LocationEnabled: false },
    { type: 'Alert', value: 'NotOptedIn' },
  ],
  [
    { ...located, LocationCompliance: 'Unknown', LocationAuthorized: false, LocationEnabled: false },
    { type: 'LocationAlert', value: 'LocationAuthorized' },
  ],
  [
    { ...located, LocationCompliance: 'Unknown', LocationEnabled: false },
    { type: 'LocationAlert', value: 'LocationEnabled' },
  ],
  [
    { ...located, LocationCompliance: 'Unknown', Latitude: 0 },
    { type: 'LocationAlert', value: 'CurrentPosition' },
  ],
  [
    { ...located, LocationCompliance: 'Unknown' },
    { type: 'Alert', value: 'InvalidStore' },
  ],
  [located, {}],
])('a punch at %j calls for %j', (Location, alert) =>
  expect(new PunchModel({ Location }).getLocationAlert()).toEqual(alert),
);

test('a copy has a location of its own, and both go back to plain data', () => {
  const punch = new PunchModel({ Type: 'Start', Location: { LocationCompliance: 'Unknown', Odd: 1 } });
  punch.clone().get('Location').set('LocationCompliance', 'Compliant');
  expect(punch.toJSON()).toEqual({ Type: 'Start', Location: { LocationCompliance: 'Unknown', Odd: 1 } });
});
