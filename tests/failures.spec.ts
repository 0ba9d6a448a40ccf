import type { Page } from '@playwright/test';
import { box, expect, start, test, visit } from './journey';

const MESSAGE = '3001';
const REFUSED = 'This message is for managers.';

test.beforeEach(async ({ page }) => {
  await start(page, 'inbox');
  await expect(page.getByText('New plan for the cold shelf')).toBeVisible();
});

/** Each failure has one answer; whoever closes it can go on. The browser itself tries a broken line again. */
for (const { name, answer, text, lands } of [
  { name: 'a refusal', answer: { status: 403 }, text: undefined, lands: /#unauthorized$/ },
  {
    name: 'a refusal with its reason',
    answer: { status: 403, reason: REFUSED },
    text: REFUSED,
    lands: /#unauthorized$/,
  },
  { name: 'an outdated client', answer: { status: 470 }, text: undefined, lands: /#outdated$/ },
  {
    name: 'a fault of the server',
    answer: { status: 500, message: 'No <b>disk</b>' },
    text: 'No <b>disk</b>',
    lands: /#inbox$/,
  },
  {
    name: 'a broken line',
    answer: { drop: true, times: 9 },
    text: 'There was a problem contacting the server.',
    lands: /#inbox$/,
  },
]) {
  test(`${name} is told once and leaves nothing locked`, async ({ page, service }) => {
    await service.prepare({ path: `message/${MESSAGE}`, ...answer });
    await visit(page, `inbox/${MESSAGE}`);
    if (text) {
      await expect(box(page)).toContainText(text);
      await box(page).getByRole('button', { name: 'OK' }).click();
    }
    await expect(page).toHaveURL(lands);
    await expect(box(page)).toHaveCount(0);
    await expect(page.locator('.loading-prompt')).toHaveCount(0);
    await visit(page, 'settings');
    await page.getByText('In-App Alerts').click();
    await expect(page.getByLabel('Work Location Compliance')).toBeVisible();
  });
}

test('without a connection the box says so once, and leaves the page that is there', async ({ page, context }) => {
  await context.setOffline(true);
  await visit(page, `inbox/${MESSAGE}`);
  await expect(box(page)).toContainText('No Internet connection was found.');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(/#inbox$/);
  await expect(page.getByText('New plan for the cold shelf')).toBeVisible();
  await context.setOffline(false);
  await visit(page, `inbox/${MESSAGE}`);
  await expect(page.getByRole('heading', { name: 'New plan for the cold shelf' })).toBeVisible();
  await expect(box(page)).toHaveCount(0);
});

test('a link leads back when what its popup would show cannot be had', async ({ page }) => {
  await visit(page, 'deeplink?task=sessioninfo&sessionno=1');
  await expect(box(page)).toContainText('Session 1 does not exist');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(/#inbox$/);
});

test('a server that takes too long is told like one that fails', async ({ page, service }) => {
  await page.evaluate(() => {
    const timeout = AbortSignal.timeout.bind(AbortSignal);
    AbortSignal.timeout = () => timeout(200);
  });
  await service.prepare({ path: `message/${MESSAGE}`, delayMs: 1000 });
  await visit(page, `inbox/${MESSAGE}`);
  await expect(box(page)).toContainText('There was a problem contacting the server.');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(/#inbox$/);
});

test('whoever turns back from a slow page need not wait for it', async ({ page, service }) => {
  await service.prepare({ path: `message/${MESSAGE}`, delayMs: 3000 });
  await visit(page, `inbox/${MESSAGE}`);
  await expect(page.locator('.loading-prompt')).toBeVisible();
  await page.goBack();
  await expect(page.locator('.loading-prompt')).toHaveCount(0);
  await expect(page.getByText('New plan for the cold shelf')).toBeVisible();
});

test('a page that is long in coming does not cover the one opened since', async ({ page }) => {
  const module = /assets\/message-.*\.js/;
  let release = () => {};
  const released = new Promise<void>(done => {
    release = done;
  });
  await page.route(module, async route => {
    await released;
    await route.continue();
  });
  const asked = page.waitForRequest(module);
  await visit(page, `inbox/${MESSAGE}`);
  const late = (await asked).url();
  await expect(page.locator('.loading-prompt')).toBeVisible();
  await visit(page, 'settings');
  const settings = page.getByRole('heading', { name: 'Settings' });
  await expect(settings).toBeVisible();
  release();
  await page.evaluate(address => import(address), late); // comes after the page that has asked for it before
  await expect(settings).toBeVisible();
});

for (const { name, module, open, shown } of [
  {
    name: 'page',
    module: /assets\/settings-.*\.js/,
    open: (page: Page) => visit(page, 'settings'),
    shown: (page: Page) => page.getByRole('heading', { name: 'Settings' }),
  },
  {
    name: 'popup',
    module: /assets\/change-password-.*\.js/,
    async open(page: Page) {
      await visit(page, 'settings');
      await page.getByText('Change Password').click();
    },
    shown: (page: Page) => page.getByLabel('Old Password'),
  },
]) {
  test(`a ${name} that cannot be fetched is told, and found after a fresh start`, async ({ page }) => {
    await page.route(module, route => route.abort());
    await open(page);
    await expect(box(page)).toContainText('There was a problem contacting the server.');
    await page.unroute(module);
    const restarted = page.waitForEvent('load');
    await box(page).getByRole('button', { name: 'OK' }).click();
    await restarted;
    await open(page);
    await expect(shown(page)).toBeVisible();
  });
}
