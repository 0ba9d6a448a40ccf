import type { Page } from '@playwright/test';
import { box, expect, logIn, type Service, start, test, visit } from './journey';

const pressOn = (page: Page) => (name: string) => page.getByRole('button', { name, exact: true }).click();

async function goOffline(page: Page) {
  await page.clock.install();
  await start(page, 'offline', '/?device=phone');
  await pressOn(page)('Go Offline');
  await expect(page.getByText('You are now Offline')).toBeVisible();
}

async function workOffline(page: Page) {
  const press = pressOn(page);
  await visit(page, 'callreport/5005/8005');
  await press('Start Work');
  await page.clock.fastForward('50:00');
  await press('Stop Work');
  await press('Save');
  await press('OK');
}

async function expectSavedOnce(service: Service) {
  const saves = (await service.sent('callreports/5005')).filter(({ method }) => method === 'PUT');
  expect(saves).toMatchObject([{ status: 200, body: { Assignments: [{ PK: 8005, IsBeingSaved: true }] } }]);
}

test('a visit taken along is worked without a connection, and reaches the web service once', async ({
  page,
  context,
  service,
}) => {
  const press = pressOn(page);
  await goOffline(page);

  await context.setOffline(true);
  await visit(page, 'calendar');
  await visit(page, 'stats'); // only there with a connection
  await expect(page).toHaveURL(/#calendar$/);
  await visit(page, 'callreport/5999/8999');
  await expect(box(page)).toContainText('Offline Call Report Not Found');
  await press('OK');
  await expect(page).toHaveURL(/#calendar$/);
  await visit(page, 'callreport/5001/8001');
  await press('OK');
  await page.getByRole('link', { name: /^Documents/ }).click();
  await expect(page.getByText('How to reset the cold shelf')).toBeVisible();
  await visit(page, 'callreport/5025/8025/storemanagersignature');
  await expect(page.getByText('Please confirm each item')).toBeVisible();
  await workOffline(page);
  expect(await service.sent('callreports/5005')).toHaveLength(2); // the call report and its documents

  await context.setOffline(false);
  await visit(page, 'offline');
  await press('Go Online');
  await expect(page.getByText('You are now Online')).toBeVisible();
  await expectSavedOnce(service);
  expect(await service.sent('punch/')).toHaveLength(2);
});

const wrong = { SaveSucceeded: false, ValidationMessages: [{ IsError: true, IsWarning: false, Message: 'Too late.' }] };
for (const { name, address, answer, settle } of [
  {
    name: 'a refused visit is saved again as it is',
    address: /callreports\/5005$/,
    answer: { json: wrong },
    settle: ['OK', 'Save', 'OK'],
  },
  { name: 'a refused punch is accepted', address: /svc\/punch/, answer: { json: wrong }, settle: ['OK'] },
  { name: 'a punch that keeps failing is discarded', address: /svc\/punch/, answer: { status: 500 }, settle: [] },
])
  test(`${name}, and the visit reaches the web service once`, async ({ page, context, service }) => {
    const press = pressOn(page);
    await goOffline(page);
    await context.setOffline(true);
    await workOffline(page);
    await context.setOffline(false);
    await context.route(address, (route, request) =>
      request.method() === 'GET' ? route.continue() : route.fulfill(answer),
    );
    await visit(page, 'offline');
    await press('Go Online');
    await expect(page.getByText('Assignments with Errors')).toBeVisible();
    if (settle.length) await page.getByText(/Validation (Errors|Warnings)/).click();
    else for (const button of ['Discard Unresolved Updates', 'OK']) await press(button);
    for (const button of settle) await press(button);
    if (settle.length > 1) await context.unroute(address);
    await expect(page.locator('dialog[open]')).toHaveCount(0);
    await visit(page, 'offline');
    await press('Go Online');
    await expect(page.getByText('You are now Online')).toBeVisible();
    await expectSavedOnce(service);
  });

test('nobody else gets in while work waits, and the login of its owner goes on with it', async ({ page, service }) => {
  const press = pressOn(page);
  await goOffline(page);
  await workOffline(page);
  await service.expire();
  await visit(page, 'offline');
  await press('Go Online');
  await logIn(page, 'toby');
  await expect(box(page)).toContainText('offline work of another user');
  await press('OK');
  await logIn(page);
  await expect(page.getByText('You are now Online')).toBeVisible();
  await expectSavedOnce(service);
});
