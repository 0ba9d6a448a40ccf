import type { Page } from '@playwright/test';
import { box, expect, logIn, start, test, visit } from './journey';

const tab = (page: Page, name: string) => page.getByRole('tab', { name });
const cards = (page: Page) => page.locator('.time-list:visible li');
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const ENTRIES = [
  'Store Calendar',
  'Call Report',
  'Get Directions',
  'More Info',
  'Call Report PDF',
  'Documents',
  'Reschedule',
  'Skip Request',
  'Admin',
  'Add Travel',
];
async function pickEmployee(page: Page, name: string) {
  await page.locator('.shown-employee:visible button').first().click();
  await box(page).locator('input:not([type=checkbox])').fill(name.split(',')[0]);
  await expect(box(page).getByRole('button', { name: ', ' })).toHaveCount(1);
  await box(page).getByRole('button', { name }).click();
  await box(page).getByRole('button', { name: 'OK' }).click();
}

/** What the menu of the first card offers, below the card itself. */
async function menu(page: Page) {
  await cards(page).first().locator('.tccContent').click();
  return box(page).locator('li').allInnerTexts();
}

test('the calendar opens on overdue work, every tab lists as much as it tells, and each card has its menu', async ({
  page,
}) => {
  await start(page);
  await expect(tab(page, 'Overdue')).toHaveAttribute('aria-selected', 'true');
  for (const name of ['Overdue', 'My Assignments', 'Opportunities']) {
    await tab(page, name).click();
    await expect(tab(page, name)).toHaveAttribute('aria-selected', 'true');
    await expect(cards(page).first()).toBeVisible();
    await expect(tab(page, name)).toContainText(`(${await cards(page).count()})`);
  }
  await tab(page, 'Schedule').click();
  await expect(cards(page).first()).toBeVisible();
  await tab(page, 'Overdue').click();
  expect(await menu(page)).toEqual(ENTRIES);
});

test('a day of the month leads to its week, and the next month is fetched when it is shown', async ({
  page,
  service,
}) => {
  await start(page);
  await tab(page, 'Schedule').click();
  await button(page, 'Month').click();
  const today = page.locator('.day.today');
  await expect(today).toHaveAttribute('aria-pressed', 'true');
  await expect(cards(page)).toHaveCount(0);
  await today.click();
  await expect(button(page, 'Week')).toHaveAttribute('aria-pressed', 'true');
  await expect(cards(page).first()).toBeVisible();
  expect(await service.sent('calendar/?StartDate')).toHaveLength(1);

  await button(page, 'Month').click();
  await page.locator('.calendar-nav button').nth(2).click();
  await expect.poll(async () => (await service.sent('calendar/?StartDate')).length).toBe(2);
  await expect(today.and(page.locator('[aria-pressed=true]'))).toHaveCount(0);
  await button(page, 'Today').click();
  await expect(today).toHaveAttribute('aria-pressed', 'true');
});

test("a manager looks at an employee's calendar, which stays open over a reload", async ({ page, service }) => {
  await page.goto('/');
  await logIn(page, 'ruth');
  const shown = page.locator('.shown-employee button').first();
  await expect(shown).toContainText('Ruth');
  await pickEmployee(page, 'Lindqvist, Mara');
  await expect(shown).toContainText('Mara');
  await expect.poll(async () => (await service.sent('EmployeeNo=42')).length).toBeGreaterThan(1);
  await expect(tab(page, 'Overdue')).toBeVisible();
  await page.reload();
  await expect(shown).toContainText('Mara');
  await expect(tab(page, 'Overdue')).toBeVisible();
  await tab(page, 'Overdue').click();
  expect(await menu(page)).toEqual([...ENTRIES.slice(0, 8), 'Reassign', ...ENTRIES.slice(8), 'Delete']);
});

test('a way back leads to the employee picked last, as long as the manager may see that calendar', async ({ page }) => {
  await page.goto('/');
  await logIn(page, 'ruth');
  const shown = page.locator('.shown-employee:visible button').first();
  await expect(shown).toContainText('Ruth');
  await visit(page, 'calendar?employeeno=42');
  await expect(shown).toContainText('Mara');
  await pickEmployee(page, 'Fenwick, Toby');
  await expect(shown).toContainText('Toby');
  await visit(page, 'settings');
  await expect(shown).toHaveCount(0);
  await page.goBack();
  await expect(shown).toContainText('Toby');

  await page.route(/\/calendar\/.*EmployeeNo=/, route => route.fulfill({ status: 403 }));
  await page.route(/\/opportunity\/count\/.*EmployeeNo=/, () => {}); // the refusal comes first
  await page.reload();
  await expect(page).toHaveURL(/#unauthorized$/);
  await visit(page, 'calendar');
  await expect(shown).toContainText('Ruth');
});

test('a link opens the calendar on its tab and day, also by a way back', async ({ page }) => {
  await start(page, 'calendar?tab=opportunities&view=month&date=2031-05-07');
  await expect(tab(page, 'Opportunities')).toHaveAttribute('aria-selected', 'true');
  await tab(page, 'Schedule').click();
  await expect(page.getByRole('button', { name: 'May, 2031' })).toBeVisible();
  await visit(page, 'settings');
  await expect(tab(page, 'Schedule')).toHaveCount(0);
  await page.goBack();
  await expect(tab(page, 'Opportunities')).toHaveAttribute('aria-selected', 'true');
});

test("a browser's Back closes a card's menu first, then leaves the page", async ({ page }) => {
  await start(page, 'settings');
  await visit(page, 'calendar');
  await cards(page).first().click();
  await expect(box(page)).toBeVisible();
  await page.goBack();
  await expect(box(page)).toHaveCount(0);
  await expect(page).toHaveURL(/#calendar$/);
  await expect(cards(page).first()).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/#settings$/);
});

test('work is sorted, and narrowed to one job until that is cleared', async ({ page }) => {
  await start(page);
  await tab(page, 'My Assignments').click();
  await expect(cards(page).first()).toBeVisible();
  const all = await cards(page).count();
  await button(page, 'Sort and Filter').click();
  await box(page).locator('select').first().selectOption({ label: 'Sort by Store' });
  await box(page).locator('select').last().selectOption({ index: 1 });
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(page.getByText('Filter:')).toBeVisible();
  expect(await cards(page).count()).toBeLessThan(all);
  await button(page, 'Clear').click();
  await expect(cards(page)).toHaveCount(all);
  const stores = await cards(page).locator('.line:first-child').allTextContents();
  expect(stores).toEqual(stores.toSorted());
});
