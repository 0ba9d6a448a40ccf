import { box, expect, logIn, start, test, visit } from './journey';

test('the calendar of another store is looked up, and an assignment of it looked into', async ({ page, service }) => {
  await start(page, 'storecalendar');
  const shown = page.locator('.shown-employee:visible button');
  await expect(shown).toHaveText('Brightwell Market #103');
  await shown.click();
  await box(page).getByRole('button', { name: '#101' }).click();
  await box(page).getByRole('button', { name: 'OK', exact: true }).click();
  await expect(shown).toContainText('#101');

  await page.locator('.time-list:visible .tccContent').first().click();
  expect(await service.sent('securitycheckassignment/')).toHaveLength(1);
  await box(page).getByText('More Info').click();
  await expect(page.getByRole('heading', { name: 'Assignment Detail' })).toBeVisible();
  await expect(page.locator('main:visible')).toContainText('Ines Okafor');
  await page.getByRole('button', { name: 'Done' }).click();
  await expect(shown).toContainText('#101');
});

test('a store that is not for the user leads back to the page before', async ({ page, service }) => {
  await page.goto('/');
  await logIn(page, 'ruth');
  await expect(page).toHaveURL(/#calendar$/);
  await service.prepare({ path: 'storecalendar/', status: 403, reason: 'Not your store' });
  await visit(page, 'storecalendar?storeno=2003');
  await expect(box(page)).toContainText('Not your store');
  await box(page).getByRole('button').click();
  await expect(page).toHaveURL(/#calendar$/);
  await visit(page, 'storecalendar');
  await expect(page.locator('.shown-employee:visible')).toHaveText('Quayside Market #118');
});

test("another employee's calendar begins unfiltered, and a store's stands under its name, also after a login", async ({
  page,
  service,
}) => {
  const shown = page.locator('.shown-employee:visible button').first();
  const tab = page.getByRole('tab', { name: 'My Assignments' });
  const filter = page.getByText('Filter:');
  await page.goto('/');
  await logIn(page, 'ruth');
  await expect(tab).toContainText('('); // the calendar is there
  await visit(page, 'calendar?employeeno=42');
  await expect(shown).toContainText('Mara');
  await tab.click();
  await page.getByRole('button', { name: 'Sort and Filter', exact: true }).click();
  await box(page).locator('select').last().selectOption({ index: 1 });
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(filter).toBeVisible();
  await visit(page, 'calendar?employeeno=17');
  await expect(shown).toContainText('Ruth');
  await visit(page, 'calendar?employeeno=42');
  await expect(shown).toContainText('Mara');
  await tab.click();
  await expect(page.locator('.time-list:visible li').first()).toBeVisible();
  await expect(filter).toHaveCount(0);

  await visit(page, 'storecalendar?storeno=2003');
  await expect(shown).toHaveText('Brightwell Market #103');
  await service.expire();
  await page.getByRole('button', { name: 'Month' }).click();
  await page.locator('.calendar-nav:visible button').nth(2).click();
  await logIn(page, 'ruth');
  await expect(shown).toHaveText('Brightwell Market #103');
  await visit(page, 'calendar');
  await expect(shown).toContainText('Mara');
  await visit(page, 'storecalendar');
  await expect(shown).toHaveText('Brightwell Market #103');
});
