import { expect, start, test, visit } from './journey';

const wrong = { IsError: true, IsWarning: false, Message: 'Evidence is missing.' };
for (const kind of ['error, saved again unchanged', 'punch fails, discarded alone', 'punch refused, OK'] as const)
  test(kind, async ({ page, context, service }) => {
    const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
    await page.clock.install();
    await start(page, 'offline', '/?device=phone');
    await press('Go Offline');
    await expect(page.getByText('You are now Offline')).toBeVisible();
    await context.setOffline(true);
    await visit(page, 'callreport/5005/8005');
    await press('Start Work');
    await page.clock.fastForward('50:00');
    await press('Stop Work');
    await press('Save');
    await press('OK');
    let answered = 0;
    const refuse = (route: any) => {
      answered++;
      return route.fulfill(
        kind.includes('fails')
          ? { status: 500, body: '{}' }
          : { json: { SaveSucceeded: false, ValidationMessages: [wrong] } },
      );
    };
    const address = kind.startsWith('punch') ? /svc\/punch/ : /callreports\/5005$/;
    await context.route(address, (route, request) => (request.method() === 'GET' ? route.continue() : refuse(route)));
    await context.setOffline(false);
    await visit(page, 'offline');
    await press('Go Online');
    await expect(page.getByText('Assignments with Errors')).toBeVisible();
    expect(answered).toBeGreaterThan(0);
    if (kind.includes('fails')) {
      await press('Discard Unresolved Updates');
      await press('OK');
    } else {
      await page.getByText(/Validation (Errors|Warnings)/).click();
      await press('OK');
      if (kind.startsWith('error')) {
        await press('Save');
        await press('OK');
      }
    }
    if (kind.startsWith('error')) await context.unroute(address);
    await page.waitForTimeout(300);
    await visit(page, 'offline');
    await press('Go Online');
    await expect(page.getByText('You are now Online')).toBeVisible();
    const saves = (await service.sent('callreports/5005')).filter(({ method }) => method === 'PUT');
    expect(saves).toMatchObject([{ status: 200, body: { Assignments: [{ PK: 8005, IsBeingSaved: true }] } }]);
  });
