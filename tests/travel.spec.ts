import type { Page } from '@playwright/test';
import { box, expect, keptForRestart, logIn, start, test, visit } from './journey';

const PHONE = '/?device=phone';
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function enter(page: Page, name: string, change: (shown: string) => string) {
  await page.getByRole('button', { name }).first().click();
  const field = box(page).locator('input');
  await field.fill(change(await field.inputValue()));
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(box(page)).toHaveCount(0);
}

const dayBefore = (day: string) => new Date(Date.parse(day) - 24 * 3_600_000).toISOString().slice(0, 10);

async function enterTimes(page: Page) {
  await enter(page, 'Date:', dayBefore);
  await enter(page, 'Begin Time:', () => '05:00');
  await enter(page, 'End Time:', () => '06:00');
}

test('travel to a place of the own is entered, and paid once', async ({ page, service }) => {
  await start(page, '#travel');
  await enterTimes(page);
  await expect(button(page, 'Select a Different Address')).toHaveCount(2);

  await button(page, 'Select a Different Address').last().click();
  await page.getByRole('tab', { name: 'Filter' }).click();
  await page.locator('main:visible select').first().selectOption('Private');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await button(page, 'Add').click();
  await box(page).getByLabel('Name:').fill('Storage unit');
  await box(page).getByLabel('City:').fill('Alderbrook');
  await box(page).getByRole('button', { name: 'Save' }).click();
  await page.getByText('Storage unit').click();
  await button(page, 'Select').click();

  await expect(page.locator('address').last()).toContainText('Storage unit');
  await expect(page.getByText('My Entered Work Location')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Begin Time: 5:00 AM', exact: true })).toBeVisible();
  await page.goBack();
  await expect(box(page)).toContainText('Discard Changes?');
  await box(page).getByRole('button', { name: 'Cancel' }).click();
  await button(page, 'OK').dblclick();
  await expect(page).toHaveURL(/#calendar/);
  const saves = (await service.sent('time/travel/0')).filter(({ method }) => method === 'PUT');
  expect(saves.map(({ status }) => status)).toEqual([200]);
});

test('travel whose answer was lost is not stored twice, even after a restart', async ({ page, context, service }) => {
  await start(page, '#travel', PHONE);
  await enterTimes(page);
  await expect(button(page, 'Select a Different Address')).toHaveCount(2);
  await page.route('**/time/travel/0', async route => {
    await route.fetch();
    await route.abort();
  });
  await button(page, 'OK').click();
  await expect(box(page)).toContainText('problem contacting the server');
  await keptForRestart(page, '"sent":{');
  await page.close();

  const again = await context.newPage();
  await again.goto(PHONE);
  await expect(box(again)).toContainText('Recover Unsaved Changes?');
  await box(again).getByRole('button', { name: 'OK' }).click();
  await enter(again, 'End Time:', () => '06:30');
  await button(again, 'OK').click();
  await expect(again).toHaveURL(/#calendar/);
  const saves = (await service.sent('time/travel/')).filter(({ method }) => method === 'PUT');
  expect(saves.map(({ address }) => address.endsWith('/travel/0'))).toEqual([true, false]);
});

test('a manager enters the travel of an employee, with a home and over a new login', async ({ page, service }) => {
  await page.goto('/');
  await logIn(page, 'ruth');
  await expect(page).toHaveURL(/#calendar$/);
  await visit(page, '#travel?assignmentid=8010&employeeno=17');
  await button(page, 'Select an Address').first().click();
  await page.getByRole('tab', { name: 'Results' }).click();
  await page.locator('main:visible li').first().click();
  await button(page, 'Select').click();
  await expect(page.locator('address')).toHaveCount(1);
  await enterTimes(page);
  await expect(page.locator('address')).toHaveCount(2);
  await service.expire();
  await button(page, 'OK').click();
  await logIn(page, 'ruth');
  await expect(page).toHaveURL(/#calendar$/);
  const saves = (await service.sent('time/travel/0')).filter(({ method }) => method === 'PUT');
  expect(saves.map(({ status, body }) => [status, body.EmployeeNo])).toEqual([
    [401, 42],
    [200, 42],
  ]);
});

for (const isReloaded of [false, true]) {
  const how = isReloaded ? 'login after a reload' : 'login in between';
  test(`a ${how} leaves a new travel to the employee of the calendar`, async ({ page, service }) => {
    await page.goto('/');
    await logIn(page, 'ruth');
    await expect(page).toHaveURL(/#calendar$/);
    await visit(page, '#calendar?employeeno=42');
    await expect(page.locator('.shown-employee')).toContainText('Mara');
    await service.expire();
    await visit(page, '#travel');
    await expect(page.locator('.login')).toBeVisible();
    if (isReloaded) await page.reload();
    await logIn(page, 'ruth');
    await enterTimes(page);
    await expect.poll(async () => (await service.sent('travel/addresses/')).at(-1)?.body.EmployeeNo).toBe(42);
  });
}
