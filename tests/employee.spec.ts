import type { Page } from '@playwright/test';
import { box, expect, logIn, test, visit } from './journey';

const MONDAY = 1;
const button = (page: Page, name: string) => box(page).getByRole('button', { name, exact: true });
const quarter = (page: Page, day: number, hour: number) =>
  box(page).locator(`.quarter[data-day="${day}"][data-minute="${hour * 60}"]`);

test('a manager changes when an employee can work, and profile and calendar follow', async ({ page, service }) => {
  await page.goto('/');
  await logIn(page, 'ruth');
  await expect(page).toHaveURL(/#calendar$/);
  await visit(page, '#calendar?employeeno=42');
  await expect(page.locator('.shown-employee')).toContainText('Mara');
  await page.getByRole('button', { name: 'Employee Profile' }).click();
  await expect(box(page)).toContainText('Employee:38:00');
  await expect(box(page)).toContainText('Employee Performance');

  await button(page, 'Employee Availability').click();
  await box(page).locator('#txtEmployeeStandardHours').fill('37.5');
  await box(page).locator('#editCurrentAvailability').click();
  await quarter(page, MONDAY, 8).hover();
  await page.mouse.down();
  await quarter(page, MONDAY + 1, 9).hover();
  await page.mouse.up();
  await box(page).getByRole('button', { name: 'Unavailable' }).click();
  await quarter(page, MONDAY + 1, 8).click();
  await button(page, 'OK').click();
  await expect(box(page)).toContainText('Mon:12:00 AM - 8:00 AM, 10:00 AM - 12:00 AM');
  await expect(box(page)).toContainText('Tue:12:00 AM - 9:00 AM, 10:00 AM - 12:00 AM');
  await button(page, 'OK').click();

  await expect(box(page)).toContainText('Employee:37:30');
  const fetched = (await service.sent('/calendar/')).length;
  await button(page, 'Close').click();
  await expect.poll(async () => (await service.sent('/calendar/')).length).toBeGreaterThan(fetched);
  const [{ body }, ...others] = await service.sent('/saveemployeeworkschedule/');
  const { BlackOuts } = body.currentemployeeworkschedule as { BlackOuts: { PK: number | '' }[] };
  expect([BlackOuts.map(({ PK }) => PK), others]).toEqual([[6101, 6102, '', ''], []]);
});
