import { box, expect, logIn, start, test } from './journey';

test('new work is planned for one store, and stands in the calendar on its day', async ({ page, service }) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const press = (name: string) => box(page).getByRole('button', { name, exact: true }).click();
  await start(page);
  await page.getByRole('tab', { name: 'Schedule' }).click();
  await button('Add').click();
  await press('Add Assignment');

  await button('Select Stores').click();
  await box(page).locator('.search input').fill('Corner');
  await box(page).getByRole('checkbox', { name: '24 Corner #101' }).check();
  await press('Add Stores');
  await button('Select Job').click();
  await box(page).getByRole('button', { name: 'Price and stock check' }).click();
  await expect(button('Schedule Assignment')).toBeEnabled();

  await page.goBack();
  await press('Cancel');
  await expect(page.getByText('24 Corner #101').first()).toBeVisible();
  await service.prepare({ path: 'time/assignment/0', method: 'PUT', status: 500 });
  await button('Schedule Assignment').click();
  await press('OK');
  await service.expire();
  await button('Schedule Assignment').click();
  await logIn(page);
  await expect(page).toHaveURL(/#calendar$/);
  const added = page.locator('.time-list:visible li', { hasText: /24 Corner #101.*Price and stock check/s });
  await expect(added).toHaveCount(1);
  expect((await service.sent('time/assignment/0')).map(({ status }) => status)).toEqual([500, 200]);
});
