import { expect, test } from 'vitest';
import { getGreatCircleDistanceInMiles } from './distance';

test.each([
  [[47.6, -122.3, 47.6, -122.3], 0],
  [[40, -100, 41, -100], 69.1],
  [[47.6062, -122.3321, 45.5152, -122.6784], 145.5], // Seattle to Portland
])('%j is %f miles', (points, miles) => {
  const [lat1, lon1, lat2, lon2] = points;
  expect(Math.abs(getGreatCircleDistanceInMiles(lat1, lon1, lat2, lon2) - miles)).toBeLessThan(0.5);
});
