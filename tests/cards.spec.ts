import type { Page } from '@playwright/test';
import { box, expect, logIn, start, test } from './journey';

const VISIT = 'callreport/5004/8004';
const NUMBER = '4123456789';
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a card is entered and activated, and a receipt outlasts an expired session', async ({ page, service }) => {
  const logged: string[] = [];
  page.on('request', request => {
    if (request.url().includes('_new/')) logged.push(request.postData() ?? '');
  });
  await start(page, VISIT, '/?device=phone');
  await button(page, 'Start Work').click();
  await page.getByRole('link', { name: /^Card Management/ }).click();

  await button(page, 'Change Card ID').click();
  await page.getByLabel('Card Number').pressSequentially(NUMBER);
  await expect(page.getByText('560017')).toBeVisible();
  await button(page, 'Confirm').click();
  await button(page, 'Activate').click();
  await expect(button(page, 'Refresh')).toBeVisible();
  await expect(page.getByText('XXXX XXXX XXXX 6789')).toBeVisible();

  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Camera, T-6630').click();
  await (await choosing).setFiles('backend/data/photos/receipt-table.jpg');
  await expect(box(page)).toContainText('Crop Receipt Photo');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(page.getByText('(3 of 3)')).toBeVisible();

  await service.expire();
  await button(page, 'Done').click();
  await logIn(page);
  await expect(page).toHaveURL(new RegExp(`#${VISIT}$`));
  await expect(page.getByRole('link', { name: 'Card Management (3 of 3)' })).toBeVisible();
  const uploads = await service.sent('/savereceiptphoto');
  expect(uploads.map(({ status }) => status)).toEqual([401, 200]);
  expect(logged.join()).not.toContain(NUMBER);
});

test('a page of cards that was opened by a link saves its receipts too', async ({ page, service }) => {
  await start(page, `${VISIT}/cardmanagement`);
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Camera, T-6630').click();
  await (await choosing).setFiles('backend/data/photos/receipt-table.jpg');
  await button(page, 'Done').click();
  await expect(page).toHaveURL(/#calendar$/);
  expect((await service.sent('/savereceiptphoto')).map(({ status }) => status)).toEqual([200]);
});
