import { box, expect, logIn, start, test, visit } from './journey';

test('days off bring a skip request for the work that falls on them', async ({ page, service }) => {
  await start(page);
  const day = await page.evaluate(() => new Date(Date.now() + 24 * 3_600_000).toLocaleDateString('sv'));
  await visit(page, `timeoff/0/${day}`);
  await page.getByLabel('All Day').check();
  await page.getByLabel('Reason').fill('Ferry trip');
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expect(box(page)).toContainText('overlapping Scheduled Assignment');
  const count = Number.parseInt((await box(page).locator('.message').textContent()) ?? '', 10);
  await box(page).getByRole('button', { name: 'Yes' }).click();

  await box(page).getByRole('combobox').selectOption({ index: 1 });
  await box(page).getByRole('textbox').fill('The ferry leaves at noon');
  await box(page).getByRole('button', { name: 'Request Skip' }).click();
  for (let others = count - 1; others > 0; others--) {
    await expect(box(page).getByRole('button', { name: 'Request Skip' })).toBeDisabled();
    await box(page).getByRole('button', { name: 'Cancel' }).click();
  }
  await expect(page).toHaveURL(/#calendar$/);
  const [save, ...others] = await service.sent('svc/blackout');
  expect(others).toEqual([]);
  const requests = (await service.sent('time/assignment/')).filter(({ method }) => method === 'PUT');
  expect(requests).toHaveLength(1);
  expect(save.body).toMatchObject({ Reason: 'Ferry trip', BeginDate: day });
});

test('days off that were given up do not come back with a login', async ({ page, service }) => {
  await start(page, 'timeoff/0/2027-03-03');
  const reason = page.getByLabel('Reason');
  await reason.fill('Ferry trip');
  await service.expire();
  await visit(page, 'inbox');
  await box(page).getByRole('button', { name: 'Discard Changes' }).click();
  await expect(page.locator('.login')).toBeVisible();
  await page.goBack();
  await logIn(page);
  await expect(page).toHaveURL(/#timeoff/);
  await expect(reason).toHaveValue('');
});

test("a manager approves an employee's week", async ({ page, service }) => {
  await page.goto('/');
  await logIn(page, 'ruth');
  await expect(page).toHaveURL(/#calendar$/);
  await visit(page, 'calendar?employeeno=42&tab=Schedule&view=week&expandtimesheetsummary=true');
  await page.getByRole('button', { name: 'Show Week Totals' }).click();
  const approval = page.getByRole('checkbox', { name: 'Approve All' }).and(page.locator(':enabled'));
  await expect(approval).not.toBeChecked();
  await approval.click();
  await expect.poll(async () => (await service.sent('gettimesheetsummarydatabymonth')).length).toBeGreaterThan(1);
  await expect(approval).toBeChecked();
  expect(await service.sent('timebatchapprove')).toHaveLength(1);

  await page.getByRole('row', { name: 'Other Pay' }).getByRole('button').click();
  await expect(box(page)).toContainText('Weekly phone allowance');
});
