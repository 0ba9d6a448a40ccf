import type { Page } from '@playwright/test';
import { box, expect, start, test, visit } from './journey';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const press = (page: Page, name: string) => box(page).getByRole('button', { name, exact: true }).click();

async function sign(page: Page) {
  await page.getByRole('button', { name: "Store Manager's Signature" }).click();
  const approvals = page.locator('.approve');
  await expect(approvals).toHaveCount(3);
  for (const approval of await approvals.all()) await approval.click();
  const pad = page.getByRole('img', { name: 'Signature:' });
  await pad.click({ position: { x: 40, y: 40 } });
  await page.getByLabel('First Name:').fill('Greta');
  await page.getByLabel('Last Name:').fill('Halvorsen');
  await button(page, 'Submit').click();
  await press(page, 'OK');
  await expect(page).toHaveURL(/callreport\/5025\/8025$/);
}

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

test('an item that is removed stays so, also where the admin times of the visit could not be opened before', async ({
  page,
  service,
}) => {
  await start(page);
  await service.prepare({ path: 'callreports/5025', status: 500 });
  await visit(page, 'admintime/8025');
  await press(page, 'OK');
  await expect(page).toHaveURL(/#calendar$/);
  await visit(page, 'callreport/5025/8025');
  await page.getByRole('button', { name: /^Assembly Work/ }).click();
  await page.getByRole('button', { name: /^Delete Item.*chair$/ }).click();
  await press(page, 'OK');
  await button(page, 'Done').click();
  await expect(page).toHaveURL(/callreport\/5025\/8025$/);
  const saves = (await service.sent('callreports/5025')).filter(({ method }) => method === 'PUT');
  expect(saves.map(({ body }) => body.Assy_Total)).toEqual([32]);
});

test('a work order goes from its last serial number to the retailer, through the store manager', async ({
  page,
  service,
}) => {
  await start(page, 'callreport/5025/8025', '/?device=phone');
  await page.getByRole('button', { name: /^Assembly Work/ }).click();
  await button(page, 'S/N').click();
  const choosing = page.waitForEvent('filechooser'); // this machine has no camera
  await page.getByRole('button', { name: 'Camera, S/N 2' }).click();
  await (await choosing).setFiles('backend/data/photos/serial-label.jpg');
  await box(page).getByRole('textbox').fill('EL3-204871');
  await press(page, 'Close');
  await button(page, 'Done').click();
  await expect(box(page)).toContainText('Duplicate S/Ns have been detected for S/Ns 1 and 2');
  await press(page, 'OK');
  await page.getByRole('textbox', { name: 'S/N 2' }).fill('EL3-204873');
  await page.goBack();
  await expect(page).toHaveURL(/assemblywork$/);
  await page.goBack();
  expect((await service.sent('assemblyphoto/5025')).map(({ status }) => status)).toEqual([200]);

  await sign(page);

  await page.getByRole('button', { name: 'PO & Key Rec' }).click();
  await expect(page.getByText('Greta    Halvorsen')).toBeVisible();
  for (const [index, field] of (await page.getByLabel('Key Rec', { exact: true }).all()).entries()) {
    await field.fill(`K${index}`);
  }
  for (const [index, field] of (await page.getByLabel('PO', { exact: true }).all()).entries()) {
    await field.fill(`P${index}`);
  }
  await button(page, 'Done').click();
  await expect(page).toHaveURL(/callreport\/5025\/8025$/);
});

test('an order that is refused after it was signed offline is corrected, and signed again', async ({
  page,
  service,
}) => {
  await start(page, 'offline', '/?device=phone');
  await button(page, 'Go Offline').click();
  await expect(page.getByText('You are now Offline')).toBeVisible();
  await visit(page, 'callreport/5025/8025');
  const order = page.getByRole('button', { name: /^Assembly Work/ });
  await order.click();
  await page.getByRole('spinbutton').first().fill('1'); // the other has no serial number yet
  await button(page, 'Done').click();
  await sign(page);

  const ValidationMessages = [{ IsError: true, IsWarning: false, Message: 'At most 2 of them.' }];
  const json = { SaveSucceeded: false, ValidationMessages };
  const address = /callreports\/5025$/;
  await page.route(address, (route, request) =>
    request.method() === 'GET' ? route.continue() : route.fulfill({ json }),
  );
  await visit(page, 'offline');
  await button(page, 'Go Online').click();
  await page.getByText('Validation Errors').click();
  await page.unroute(address);
  await press(page, 'OK');
  await order.click();
  await page.getByRole('spinbutton').last().fill('2');
  await button(page, 'Done').click();
  await sign(page);

  await visit(page, 'offline');
  await button(page, 'Go Online').click();
  await expect(page.getByText('You are now Online')).toBeVisible();
  expect((await service.sent('callreports/5025')).filter(({ method }) => method === 'PUT')).toHaveLength(1);
  expect(await service.sent('storemanagersignature/sja/8025')).toHaveLength(1);
});

test('items that the web service will not take are given up alone, also after a restart', async ({ page }) => {
  await start(page, 'callreport/5025/8025', '/?device=phone');
  await button(page, 'Start Work').click();
  await page.getByRole('button', { name: /^Assembly Work/ }).click();
  const quantity = page.getByRole('spinbutton').last();
  await quantity.fill('4');
  const ValidationMessages = [{ IsError: true, IsWarning: false, Message: 'Done by somebody else.' }];
  await page.route(/callreports\/5025$/, route =>
    route.fulfill({ json: { SaveSucceeded: false, ValidationMessages } }),
  );
  const goBack = async (text: string, answer: string) => {
    await page.goBack();
    await expect(box(page)).toContainText(text);
    await press(page, answer);
  };
  await goBack('somebody else', 'OK');
  await page.reload();
  await press(page, 'OK');
  await expect(quantity).toHaveValue('4');
  await goBack('somebody else', 'OK');
  await goBack('Discard Changes?', 'Discard Changes');
  await expect(button(page, 'Stop Work')).toBeVisible();
  await page.getByRole('button', { name: /^Assembly Work/ }).click();
  await expect(quantity).toHaveValue('1');
});

test.describe('a punctual assembler', () => {
  test.use({ timezoneId: 'America/New_York' });

  test('finds the hours of a draft on the next day, and after a second draft', async ({ page }) => {
    const setClock = (time: string) => page.clock.setSystemTime(new Date(`2026-07-${time}-04:00`));
    const saveDraftAndReturn = async () => {
      await button(page, 'Save Draft').click();
      await expect(page).toHaveURL(/#calendar$/);
      await setClock('08T08:00:00');
      await visit(page, 'callreport/5025/8025');
      await expect(page.getByRole('timer')).toHaveText('02:30');
    };
    await setClock('07T17:57:20'); // planned from 18:00 to 20:30
    await start(page, 'callreport/5025/8025');
    await button(page, 'Start Work').click();
    await setClock('07T20:33:10');
    await button(page, 'Stop Work').click();
    await saveDraftAndReturn();

    await button(page, 'Work Times').click();
    await page
      .getByRole('button', { name: /^End Time:/ })
      .first()
      .click();
    await press(page, 'OK'); // an edit, which leaves only the begin its seconds
    await saveDraftAndReturn();
  });
});
