import type { Page } from '@playwright/test';
import { box, expect, keptForRestart, start, test, visit } from './journey';

const OFFERED = 4003;
const PLANNED_OFFER = 4005;
const SCHEDULED = 8010;

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

test('an employee takes one offer at another time, turns one down and asks to skip a visit', async ({
  page,
  service,
}) => {
  await start(page, `#opportunity/${OFFERED}`);
  await page.getByRole('button', { name: 'Begin Time:' }).first().click();
  await box(page).locator('input[type=time]').fill('10:15');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await page.getByRole('link', { name: 'Documents' }).click();
  await expect(page).toHaveURL(/docs$/);
  await page.goBack();
  await expect(page.getByRole('button', { name: 'Begin Time: 10:15 AM' })).toBeVisible();
  await press(page, 'Accept');
  await expect(page).toHaveURL(/#calendar$/);

  await visit(page, `#opportunity/${PLANNED_OFFER}`);
  await press(page, 'Decline');
  await box(page).locator('select').selectOption('Too far away');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(/#calendar$/);

  await visit(page, `#deeplink?task=skiprequest&assignmentid=${SCHEDULED}`);
  await box(page).locator('select').selectOption('Refused by the store manager');
  await expect(box(page).getByRole('button', { name: 'Request Skip' })).toBeDisabled();
  await box(page).locator('textarea').fill('The aisle is closed.');
  await box(page).getByRole('button', { name: 'Request Skip' }).click();
  await expect(box(page)).toHaveCount(0);

  const answers = (await service.sent('/opportunity/40')).filter(({ method }) => method === 'PUT');
  expect(answers.map(({ body }) => [body.OpportunityNo, body.Response, body.StatusReasonNo])).toEqual([
    [OFFERED, 'A', undefined],
    [PLANNED_OFFER, 'D', '405'],
  ]);
  const skips = (await service.sent(`/time/assignment/${SCHEDULED}`)).filter(({ method }) => method === 'PUT');
  expect(skips.map(({ body }) => [body.Status, body.StatusReason])).toEqual([
    ['Skip Requested', 'The aisle is closed.'],
  ]);
});

test('after an offer was taken, a calendar that cannot be loaded leaves the menu, which leads there again', async ({
  page,
  service,
}) => {
  await start(page, `#opportunity/${OFFERED}`);
  const accept = page.getByRole('button', { name: 'Accept' });
  await expect(accept).toBeVisible();
  await service.prepare({ path: 'allowedtosee', status: 500 });
  await accept.click();
  await box(page).getByRole('button', { name: 'OK' }).click();
  await box(page).getByRole('link', { name: 'My Calendar' }).click();
  await expect(page.getByRole('heading', { name: 'My Calendar' })).toBeVisible();
});

test('the time chosen for an offer outlives an application that is stopped on its documents, or after them', async ({
  page,
  context,
}) => {
  const PHONE = '/?device=phone';
  await start(page, `#opportunity/${OFFERED}`, PHONE);
  await page.getByRole('button', { name: 'Begin Time:' }).first().click();
  await box(page).locator('input[type=time]').fill('10:15');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await page.getByRole('link', { name: 'Documents' }).click();
  await expect(page.getByRole('heading', { name: 'Documents' })).toBeVisible();
  await keptForRestart(page, 'T10:15');
  await page.close();

  const restarted = await context.newPage();
  await restarted.goto(PHONE);
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(restarted.getByRole('heading', { name: 'Documents' })).toBeVisible();
  await restarted.goBack();
  const chosen = restarted.getByRole('button', { name: 'Begin Time: 10:15 AM' });
  await expect(chosen).toBeVisible();

  await restarted.route('**/documents', route => route.fulfill({ status: 500 }));
  await restarted.getByRole('link', { name: 'Documents' }).click();
  await press(restarted, 'OK');
  await expect(restarted).toHaveURL(/#opportunity/);
  await restarted.waitForTimeout(300); // written to the store
  await restarted.goto('about:blank');
  await restarted.goto(PHONE);
  await press(restarted, 'OK');
  await expect(chosen).toBeVisible();
});
