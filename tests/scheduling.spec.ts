import type { Page } from '@playwright/test';
import { box, expect, logIn, test, visit } from './journey';

/** Has no day yet; its job has preferred ones, and other work is planned at its store. */
const UNPLANNED = 8015;
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a manager plans work on a preferred day with the rest at its store, then gives it to the nearest colleague', async ({
  page,
  service,
}) => {
  await page.goto('/');
  await logIn(page, 'ruth');
  await expect(page).toHaveURL(/#calendar$/);
  await visit(page, '#calendar?employeeno=42');
  await expect(page.locator('.shown-employee')).toContainText('Mara');

  await visit(page, `#reschedule?assignmentid=${UNPLANNED}`);
  await page.getByRole('button', { name: 'Date:' }).click();
  await box(page).getByRole('button', { name: 'Thursday' }).last().click(); // the first may be that of the other work
  await expect(page.getByText('Current Schedule for')).toContainText(/\d/);
  await page.getByRole('button', { name: 'Begin Time:' }).click();
  await box(page).locator('input[type=time]').fill('10:15');
  await button(page, 'OK').last().click();
  await button(page, 'Cancel').click();
  await expect(box(page)).toContainText('Discard Changes?');
  await box(page).getByRole('button', { name: 'Cancel' }).click();
  await button(page, 'OK').click();
  await box(page).getByRole('button', { name: 'Schedule These Too' }).click();
  await expect(page).toHaveURL(/#calendar/);

  await visit(page, `#deeplink?task=reassign&assignmentid=${UNPLANNED}`);
  const candidates = box(page).locator('tbody tr');
  await expect(candidates.nth(5)).toBeVisible();
  await box(page).getByRole('button', { name: 'Distance' }).click();
  await candidates.first().click();
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(box(page)).toContainText('Reassign Assignment?');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(box(page)).toHaveCount(0);
  const [request, ...others] = await service.sent('/reassign/');
  expect([request.body.CandidateEmployeeNo, others]).toEqual([expect.any(Number), []]);
});
