import { expect, start, test, visit } from './journey';

test('a visit taken along is worked without a connection, and reaches the web service once', async ({
  page,
  context,
  service,
}) => {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await page.clock.install();
  await start(page, 'offline', '/?device=phone');
  await press('Go Offline');
  await expect(page.getByText('You are now Offline')).toBeVisible();

  await context.setOffline(true);
  await visit(page, 'calendar');
  await visit(page, 'callreport/5001/8001');
  await press('OK');
  await page.getByRole('link', { name: /^Documents/ }).click();
  await expect(page.getByText('How to reset the cold shelf')).toBeVisible();
  await visit(page, 'callreport/5025/8025/storemanagersignature');
  await expect(page.getByText('Please confirm each item')).toBeVisible();
  await visit(page, 'callreport/5005/8005');
  await press('Start Work');
  await page.clock.fastForward('50:00');
  await press('Stop Work');
  await press('Save');
  await press('OK');
  expect(await service.sent('callreports/5005')).toHaveLength(2); // the call report and its documents

  await context.setOffline(false);
  await visit(page, 'offline');
  await press('Go Online');
  await expect(page.getByText('You are now Online')).toBeVisible();
  const saves = (await service.sent('callreports/5005')).filter(({ method }) => method === 'PUT');
  expect(saves).toMatchObject([{ status: 200, body: { Assignments: [{ PK: 8005, IsBeingSaved: true }] } }]);
  expect(await service.sent('punch/')).toHaveLength(2);
});
