import type { Page } from '@playwright/test';
import { box, expect, logIn, type Service, start, test } from './journey';

const VISIT = 'callreport/5003/8003';
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const press = (page: Page, name: string) => box(page).getByRole('button', { name, exact: true }).click();

/** Opens a visit without questions, and works as long as planned. */
async function work(page: Page, { address = '/', visited = VISIT } = {}) {
  await page.clock.install();
  await start(page, visited, address);
  await button(page, 'Start Work').click();
  await page.clock.fastForward('15:00');
  await button(page, 'Stop Work').click();
  await expect(button(page, 'Save')).toBeEnabled();
}

async function expectSaved(page: Page, service: Service) {
  await expect(box(page)).toContainText('Evidence Allowed');
  await press(page, 'OK');
  await expect(page).toHaveURL(/#calendar$/);
  const saves = (await service.sent('callreports/5003')).filter(({ method }) => method === 'PUT');
  expect(saves.at(-1)).toMatchObject({ status: 200 });
}

test('a visit that another application has opened is left after its save, also where the window stays', async ({
  page,
  service,
}) => {
  await work(page, { visited: 'callreportexternal/5003/8003' });
  await button(page, 'Save').click();
  await expectSaved(page, service);
});

/** Works a visit with extra tasks, and leaves them out. */
async function skipTasks(page: Page, address: string, stopped = async () => {}) {
  await page.clock.install();
  await start(page, 'callreport/5002/8002', address);
  await button(page, 'Start Work').click();
  await page.getByRole('link', { name: 'Questions' }).click();
  await page.getByText('Yes', { exact: true }).last().click();
  await page.getByRole('textbox', { name: 'Price on the shelf' }).fill('1.99');
  await button(page, 'Done').click();
  await page.clock.fastForward('45:00');
  await button(page, 'Stop Work').click();
  await stopped();
  await button(page, 'Save').click();
  await expect(box(page)).toContainText('There are 2 incomplete incremental tasks.');
  await press(page, 'Select Reason');
  await box(page).locator('select').selectOption({ label: 'No time left' });
  await press(page, 'OK');
}

test('extra tasks that are left out get one reason, though the list was refused when it was fetched ahead', async ({
  page,
  service,
}) => {
  await service.prepare({ path: 'statusreasons', status: 403 });
  await skipTasks(page, '/');
  await expect(box(page)).toContainText('Evidence Allowed');
  await press(page, 'OK');
  await expect(page).toHaveURL(/#calendar$/);
  const [{ body }] = (await service.sent('callreports/5002')).filter(({ method }) => method === 'PUT');
  expect(body.IncrementalCallReportSurveysToSave).toMatchObject([{ StatusReasonNo: '452' }, { StatusReasonNo: '452' }]);
});

test('extra tasks can be left out when the connection is lost before the save', async ({ page, context }) => {
  await skipTasks(page, '/?device=phone', () => context.setOffline(true));
  await expect(box(page)).toContainText('complete this Call Report in offline mode?');
  await press(page, 'OK');
  await expect(box(page)).toContainText('Evidence Allowed');
  await press(page, 'OK');
  await expect(page).toHaveURL(/#calendar$/);
});

for (const address of ['/', '/?device=phone']) {
  test(`punches wait while the connection is down, and go out once: ${address}`, async ({ page, context, service }) => {
    const stayOnline = async () => {
      if (address !== '/') await press(page, 'Cancel');
      await expect(box(page)).toContainText('No Internet connection was found.');
      await press(page, 'OK');
    };
    const sent = async () => (await service.sent('punch/')).map(({ status, body }) => [status, body.Cause]);
    await page.clock.install();
    await start(page, VISIT, address);
    await button(page, 'Start Work').click();
    await page.clock.fastForward('10:00');
    await context.setOffline(true);
    await button(page, 'Begin Meal Break').click();
    await stayOnline();
    await page.clock.fastForward('30:00');
    await button(page, 'End Meal Break').click();
    await stayOnline();
    expect(await sent()).toEqual([[200, 'Start Work Punch']]);

    await context.setOffline(false);
    const all = [
      [200, 'Start Work Punch'],
      [200, 'Begin Meal Break Punch'],
      [200, 'End Meal Break Punch'],
    ];
    await page.clock.fastForward('02:00');
    await expect.poll(sent).toEqual(all);
    await page.clock.fastForward('05:00');
    await button(page, 'Stop Work').click();
    await expect.poll(sent).toEqual([...all, [200, 'Stop Work Punch']]);
  });
}

test('the first punch tells where it was made, also without a connection', async ({ page, context, service }) => {
  await page.clock.install();
  await start(page, VISIT);
  await button(page, 'Opt In').click();
  await press(page, 'OK');
  await expect(box(page)).toHaveCount(0);
  await page.evaluate(() => {
    const coords = { latitude: 41.1, longitude: -81.5, accuracy: 10 } as GeolocationCoordinates;
    navigator.geolocation.getCurrentPosition = done => done({ coords, timestamp: Date.now() } as GeolocationPosition);
  });
  await context.setOffline(true);
  await button(page, 'Start Work').click();
  await expect(box(page)).toContainText('No Internet connection was found.');
  await press(page, 'OK');
  await context.setOffline(false);
  await page.clock.fastForward('02:00');
  await expect.poll(() => service.sent('punch/')).toMatchObject([{ body: { Location: { Latitude: 41.1 } } }]);
});

/** Where the user is asked to leave, the reason comes first. */
for (const { name, answer, boxes } of [
  { name: 'a fault of the server', answer: { status: 500, message: 'No disk' }, boxes: { 'No disk': 'OK' } },
  { name: 'a refusal', answer: { status: 403 }, boxes: { Unauthorized: 'OK', 'have not been saved': 'Cancel' } },
  {
    name: 'an outdated client',
    answer: { status: 470 },
    boxes: { 'is outdated': 'OK', 'have not been saved': 'Cancel' },
  },
]) {
  test(`${name} costs no work: the next save takes it`, async ({ page, service }) => {
    await work(page);
    await service.prepare({ path: 'callreports/5003', method: 'PUT', ...answer });
    await button(page, 'Save').click();
    for (const [text, close] of Object.entries(boxes)) {
      await expect(box(page)).toContainText(text);
      await press(page, close);
    }
    await expect(page).toHaveURL(new RegExp(`#${VISIT}$`));
    await button(page, 'Save').click();
    await expectSaved(page, service);
  });
}

test('an expired session asks for a login, and the save goes on', async ({ page, service }) => {
  await work(page);
  await service.expire();
  await button(page, 'Save').click();
  await logIn(page);
  await expectSaved(page, service);
});

test('without a connection the visit can be ended offline', async ({ page, context }) => {
  await work(page, { address: '/?device=phone', visited: 'callreport/5005/8005' });
  await press(page, 'OK'); // the work was short
  await context.setOffline(true);
  for (const answer of ['Cancel', 'OK']) {
    await button(page, 'Save').click();
    await expect(box(page)).toContainText('complete this Call Report in offline mode?');
    await press(page, answer);
    if (answer === 'OK') break;
    await expect(box(page)).toContainText('No Internet connection was found.');
    await press(page, 'OK');
  }
  await expect(box(page)).toContainText('Evidence Allowed');
  await press(page, 'OK');
  await expect(page).toHaveURL(/#calendar$/);
  await page.locator('.time-list:visible li .tccContent').click();
  const entries = ['Store Calendar', 'Call Report', 'Get Directions', 'More Info', 'Documents', 'Admin'];
  await expect(box(page).locator('li')).toHaveText(entries);
  await press(page, 'Call Report');
  await expect(page.getByRole('timer')).toHaveText('00:15');
});

for (const { name, visited, label } of [
  { name: 'Questions', visited: 'callreport/5002/8002', label: 'Price on the shelf' },
  { name: "Store Manager's Signature", visited: 'callreport/5006/8006', label: 'First Name' },
]) {
  test(`"${name}" can be opened after the connection is lost`, async ({ page, context }) => {
    await start(page, visited, '/?device=phone');
    const entry = page.locator('#myList').getByText(name);
    const field = page.getByRole('textbox', { name: label });
    await entry.click(); // on a phone the page's code is there already
    await expect(field).toBeVisible();
    await page.goBack();
    await expect(entry).toBeVisible();
    await context.setOffline(true);
    await entry.click();
    await expect(box(page)).toContainText('complete this Call Report in offline mode?');
    await press(page, 'OK');
    await entry.click();
    await field.fill('1.99');
  });
}

test('running work is left only on purpose', async ({ page }) => {
  await start(page, VISIT);
  await button(page, 'Start Work').click();
  await page.getByRole('link', { name: /^Evidence/ }).click();
  await expect(page).toHaveURL(/evidencelist$/);
  await page.goBack();
  await expect(button(page, 'Stop Work')).toBeVisible();
  await page.goBack();
  await expect(box(page)).toContainText('Your current work period');
  await press(page, 'Cancel');
  await expect(button(page, 'Stop Work')).toBeVisible();
  await page.getByRole('button', { name: 'Menu' }).click();
  await box(page).getByRole('link', { name: 'Inbox' }).click();
  await press(page, 'Discard Changes');
  await expect(page).toHaveURL(/#inbox$/);
});
