import type { Page } from '@playwright/test';
import { addressAt } from '../backend/data/places';
import { box, expect, start, test } from './journey';

const STORE = 'Northgate Grocers #115';
const { Latitude, Longitude } = addressAt(14);
const MORNING = new Date('2026-07-07T09:00:00-04:00');
test.use({ timezoneId: 'America/New_York' });

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const press = (page: Page, name: string) => box(page).getByRole('button', { name, exact: true }).click();
const timer = (page: Page) => page.getByRole('timer');

/** The device is where it is told to be, at the time that the page's clock shows. */
async function stand(page: Page, latitude: number) {
  await page.evaluate(
    ([latitude, longitude]) => {
      const coords = { latitude, longitude, accuracy: 10 } as GeolocationCoordinates;
      navigator.geolocation.getCurrentPosition = done => done({ coords, timestamp: Date.now() } as GeolocationPosition);
    },
    [latitude, Longitude],
  );
}

async function pick(page: Page, label: string, value: string) {
  await page.locator('.page:visible').getByRole('button', { name: label }).first().click();
  await box(page).locator('input').fill(value);
  await press(page, 'OK');
}

for (const [device, address] of [
  ['a browser', '/'],
  ['the installed application', '/?device=phone'],
]) {
  test(`overdue work is done, corrected, justified and seen on the calendar, with its admin time, in ${device}`, async ({
    page,
    service,
  }) => {
    test.slow(); // a whole day
    await page.clock.install({ time: MORNING });
    await start(page, '', address);
    await page.locator('.time-list:visible li', { hasText: STORE }).locator('.bitmap').click();
    await stand(page, Latitude);
    await button(page, 'Opt In').click();
    await press(page, 'OK');

    await button(page, 'Start Work').click();
    await page.clock.fastForward('40:00');
    await stand(page, Latitude + 0.1);
    await button(page, 'Begin Meal Break').click();
    await page.clock.fastForward('30:00');
    await stand(page, Latitude);
    await button(page, 'End Meal Break').click();
    await button(page, 'Stop Work').click();
    await expect(box(page)).toContainText(
      'duration is 0 hours, 40 minutes, the expected assignment duration is 1 hours',
    );
    await press(page, 'Cancel');
    await page.clock.fastForward('01:00:00');
    await expect(timer(page)).toHaveText(/^01:40:\d\d$/);
    await button(page, 'Stop Work').click();
    await expect(timer(page)).toHaveText('01:45');

    await page.getByRole('button', { name: /^Details/ }).click();
    await box(page).getByRole('button', { name: 'Too Far From Store' }).click();
    await expect(box(page)).toContainText('You appeared to be 6.9 miles from the store.');
    await press(page, 'Close');
    await press(page, 'Back');

    await button(page, 'Work Times').click();
    await pick(page, 'Begin Time:', '06:00');
    await button(page, 'Work Times').click();
    await expect(timer(page)).toHaveText('04:45');

    await page.getByRole('link', { name: 'Questions' }).click();
    await page.getByText('Aisle end').click();
    await button(page, 'Done').click();
    await button(page, 'Save').click();
    await expect(box(page)).toContainText('more than twice as long as planned');
    await press(page, 'OK');
    await box(page).locator('select').selectOption({ label: 'Store asked for another day' });
    await press(page, 'OK');
    await expect(box(page)).toContainText('Evidence Allowed');
    await press(page, 'OK');
    await expect(page).toHaveURL(/#calendar$/);
    await page.getByRole('tab', { name: 'Schedule' }).click();
    const card = page.locator('.time-list:visible li', { hasText: STORE });
    await expect(card).toContainText('07/07/2026 | 6:00 AM to 11:15 AM | 4:45');
    await expect(page.getByRole('tab', { name: 'Overdue' })).toHaveCount(0);

    await card.locator('.tccContent').click();
    await press(page, 'Admin');
    await pick(page, 'Date:', '2026-07-07');
    await pick(page, 'Begin Time:', '11:15');
    await pick(page, 'End Time:', '11:30');
    await button(page, 'Save').click();
    await expect(page).toHaveURL(/#calendar$/);
    await expect(page.locator('.time-list:visible li', { hasText: '11:15 AM to 11:30 AM | 0:15' })).toContainText(
      'Admin',
    );
    const punches = (await service.sent('punch/')).map(({ status, body }) => [status, body.Cause]);
    expect(punches).toEqual([
      [200, 'Start Work Punch'],
      [200, 'Begin Meal Break Punch'],
      [200, 'End Meal Break Punch'],
      [200, 'Stop Work Punch'],
    ]);
  });
}
