import { expect, test } from 'vitest';
import { isMissingPage } from './missing-page';

test.each([
  ['Chrome', 'Failed to fetch dynamically imported module: https://firm.example/assets/survey-1.js'],
  ['Firefox', 'error loading dynamically imported module: https://firm.example/assets/survey-1.js'],
  ['Safari', 'Importing a module script failed.'],
  ['Safari, for a page in its place', "'text/html' is not a valid JavaScript MIME type."],
])('a page that is gone from the server is known by the words of %s', (_browser, message) => {
  expect(isMissingPage(new TypeError(message))).toBe(true);
});
