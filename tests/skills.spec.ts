import { box, expect, logIn, start, test } from './journey';

test('a photo proves a new skill, which an expired session does not lose', async ({ page, service }) => {
  await start(page, 'employeeprofile', '/?device=phone');
  const press = (name: string) => box(page).getByRole('button', { name, exact: true }).click();
  await page.getByRole('button', { name: 'Manage Skills' }).click();
  await press('Add');
  await press('Skill');
  await press('Shelf building');
  await box(page).getByLabel('Proficiency').selectOption('Beginner');

  await press('Documentation (0)');
  await press('Add');
  const choosing = page.waitForEvent('filechooser');
  await press('Camera');
  await (await choosing).setFiles('backend/data/photos/receipt-table.jpg');
  await press('OK');
  await expect(box(page).locator('li')).toHaveText(/\.jpg/);
  await press('OK');

  await service.expire();
  await press('OK');
  await logIn(page);
  await expect(box(page).locator('.entry')).toHaveCount(5);
  await box(page).locator('.entry .row').last().click();
  await expect(box(page)).toContainText('Documentation (1)');
  const saves = await service.sent('employee/skill/');
  expect(saves.map(({ status }) => status)).toEqual([401, 200]);
});
