import type { Page } from '@playwright/test';
import { box, expect, keptForRestart, start, test } from './journey';

const PHONE = '/?device=phone';
const VISIT = 'callreport/5006/8006';

async function drawSignature(page: Page, right = 200) {
  const pad = page.locator('.signature-pad');
  await pad.scrollIntoViewIfNeeded();
  const { x, y } = (await pad.boundingBox()) as { x: number; y: number };
  await page.mouse.move(x + 20, y + 40);
  await page.mouse.down();
  await page.mouse.move(x + right, y + 90, { steps: 5 });
  await page.mouse.up();
}

test('a signature outlives a killed application, and a photo joins it as evidence', async ({
  page,
  context,
  service,
}) => {
  await start(page, VISIT, PHONE);
  await page.getByRole('button', { name: "Store Manager's Signature" }).click();
  await page.getByLabel('First Name').fill('Greta');
  await drawSignature(page);
  await keptForRestart(page, 'L200 90');
  await page.close();

  const restarted = await context.newPage();
  await restarted.goto(PHONE);
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(restarted.locator('.signature-pad path')).toHaveAttribute('d', /M20 40.* L200 90$/);
  await restarted.getByLabel('Last Name').fill('Halvorsen');
  await restarted.getByRole('button', { name: 'Submit' }).click();
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(restarted).toHaveURL(new RegExp(`#${VISIT}$`));
  const [signature] = (await service.sent('storemanagersignature')).filter(({ method }) => method === 'PUT');
  expect(signature.body).toMatchObject({ FirstName: 'Greta', LastName: 'Halvorsen', AssignmentNos: [8006, 8007] });

  await restarted.getByRole('link', { name: 'Evidence (1)' }).click();
  await restarted.getByRole('button', { name: 'Add', exact: true }).click();
  const choosing = restarted.waitForEvent('filechooser');
  await box(restarted).getByRole('button', { name: 'Camera' }).click();
  await (await choosing).setFiles({ name: 'x.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('ffd8ffe0', 'hex') });
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(restarted.locator('#ulMyEvidenceList li')).toHaveText([/^\s*Signature-8006/, /\.jpg \(Page #1\)/]);
});

test('a signature given across is whole and fits after the phone is turned', async ({ page, service }) => {
  const upright = page.viewportSize() as { width: number; height: number };
  await page.setViewportSize({ width: upright.height, height: upright.width });
  await start(page, VISIT, PHONE);
  await page.getByRole('button', { name: "Store Manager's Signature" }).click();
  await drawSignature(page, 420);
  await page.setViewportSize(upright);
  const edge = async (part: string) => {
    const { x, width } = (await page.locator(part).boundingBox()) as { x: number; width: number };
    return x + width;
  };
  expect(await edge('.signature-pad path')).toBeLessThan(await edge('.signature-pad'));
  await page.getByLabel('First Name').fill('Greta');
  await page.getByLabel('Last Name').fill('Halvorsen');
  await page.getByRole('button', { name: 'Submit' }).click();
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(new RegExp(`#${VISIT}$`));
  expect(await service.sent('storemanagersignature')).toHaveLength(1);
});
