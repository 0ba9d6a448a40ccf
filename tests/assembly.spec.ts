import type { Page } from '@playwright/test';
import { box, expect, start, test } from './journey';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const press = (page: Page, name: string) => box(page).getByRole('button', { name, exact: true }).click();

test('items are found by name and by barcode, counted, and saved with the way back', async ({ page, service }) => {
  await start(page, 'callreport/5024/8024', '/?device=phone');
  await page.getByRole('button', { name: /^Assembly Work/ }).click();
  await page.getByRole('searchbox').fill('kettle');
  await expect(button(page, 'Add')).toHaveCount(1);
  await button(page, 'Add').click();
  await box(page).getByRole('spinbutton').fill('3');
  await press(page, 'OK');

  const choosing = page.waitForEvent('filechooser'); // this machine has no camera
  await button(page, 'Scan UPC with camera').click();
  await (await choosing).setFiles('tests/barcode.png');
  await expect(box(page)).toContainText('Willowbank folding table');
  await press(page, 'OK');
  await button(page, 'Done (2 items)').click();

  await expect(page.getByRole('listitem')).toHaveCount(2);
  await page.getByRole('spinbutton').last().fill('2');
  await page.goBack();
  await expect(page.getByRole('button', { name: /^Assembly Work/ })).toContainText('2 of 5');
  const saves = (await service.sent('callreports/5024')).filter(({ method }) => method === 'PUT');
  expect(saves.map(({ body }) => body.Assy_Total)).toEqual([59]);
});
