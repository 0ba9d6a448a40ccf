import type { Page } from '@playwright/test';
import { box, expect, keptForRestart, start, test, visit } from './journey';

const PHONE = '/?device=phone';
const BEGIN = new Date('2026-07-07T09:00:00-04:00');
const LATER = new Date('2026-07-07T10:05:00-04:00');

const note = (page: Page) => page.getByRole('textbox', { name: 'Anything the office should know?' });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('an application that was killed at work goes on an hour later, with all that was typed', async ({
  playwright,
  launchOptions,
  contextOptions,
  baseURL,
  viewport,
  timezoneId,
  service,
}, testInfo) => {
  test.slow(); // starts a browser twice
  const options = { ...contextOptions, ...launchOptions, baseURL, viewport, timezoneId };
  const launch = async (time: Date) => {
    const phone = await playwright.chromium.launchPersistentContext(testInfo.outputPath('phone'), options);
    const page = phone.pages()[0];
    await page.clock.install({ time });
    return { phone, page };
  };
  const { phone, page } = await launch(BEGIN);
  await start(page, 'callreport/5002/8002', PHONE);
  await button(page, 'Start Work').click();
  await page.getByRole('link', { name: 'Questions' }).click();
  await note(page).fill('The freezer is broken');
  await keptForRestart(page, 'The freezer is broken');
  const loads = (await service.sent('callreports/')).length;
  const devtools = await phone.newCDPSession(page);
  const killed = new Promise(done => phone.once('close', done));
  await devtools.send('Browser.crash').catch(() => undefined);
  await killed;

  const { phone: again, page: restarted } = await launch(LATER);
  await restarted.goto(PHONE);
  await expect(box(restarted)).toContainText('Recover Unsaved Changes?');
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(note(restarted)).toHaveValue('The freezer is broken');
  await restarted.goBack();
  await expect(restarted.getByRole('timer')).toHaveText(/^01:05:\d\d$/);
  await expect(button(restarted, 'Stop Work')).toBeVisible();
  expect(await service.sent('callreports/')).toHaveLength(loads);
  await again.close();
});

test('work that a killed application left behind is offered before the page that a notification opens', async ({
  page,
  context,
  service,
}) => {
  await start(page, 'callreport/5001/8001', PHONE);
  await box(page).getByRole('button', { name: 'OK' }).click();
  await button(page, 'Start Work').click();
  await expect(button(page, 'Stop Work')).toBeVisible();
  const loads = (await service.sent('callreports/')).length;
  await page.close();

  const restarted = await context.newPage();
  await restarted.goto(`${PHONE}#inbox`);
  await expect(box(restarted)).toContainText('Recover Unsaved Changes?');
  await box(restarted).getByRole('button', { name: 'Cancel' }).click();
  await expect(restarted).toHaveURL(/#inbox$/);
  await expect(button(restarted, 'Stop Work')).toHaveCount(0);
  expect(await service.sent('callreports/')).toHaveLength(loads);

  for (const next of ['inbox', 'settings']) {
    await visit(restarted, 'callreport/5001/8001');
    await expect(box(restarted)).toContainText('Recover Work Time?');
    await visit(restarted, next);
    await expect(restarted.locator('.page:visible h1').first()).toBeVisible();
    await expect(box(restarted)).toHaveCount(0);
  }
});

async function startWork(page: Page) {
  await start(page, 'callreport/5002/8002', PHONE);
  await button(page, 'Start Work').click();
  await expect(button(page, 'Stop Work')).toBeVisible();
}

test('work that lies behind its documents after a restart is not left without a question', async ({
  page,
  context,
}) => {
  await startWork(page);
  await visit(page, 'callreport/5002/8002/0/docs');
  await keptForRestart(page, '/docs');
  await page.close();

  const restarted = await context.newPage();
  await restarted.route('**/assets/documents-*', () => {}, { times: 1 }); // the user is faster
  await restarted.goto(PHONE);
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(restarted).toHaveURL(/\/docs$/);
  await visit(restarted, 'calendar');
  await expect(box(restarted)).toContainText('Recover Unsaved Changes?');
  await restarted.reload();
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(restarted.locator('.page:visible h1').first()).toContainText('Documents');
  await visit(restarted, 'calendar');
  await expect(box(restarted)).toContainText('Your current work period');
});

test('running work goes on though the questions that were opening at the restart cannot be loaded', async ({
  page,
  context,
}) => {
  await startWork(page);
  await page.route('**/callreportsurveylock**', () => {});
  await page.getByRole('link', { name: 'Questions' }).click();
  await keptForRestart(page, 'OriginalModelDirty');
  await page.close();

  const restarted = await context.newPage();
  await restarted.route('**/callreportsurveylock**', route => route.fulfill({ status: 500 }));
  await restarted.goto(PHONE);
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(box(restarted)).toContainText('Communication Error');
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(button(restarted, 'Stop Work')).toBeVisible();
});

test('a saved visit is not offered again, though its last word was never read', async ({ page, context }) => {
  await start(page, 'callreport/5005/8005', PHONE);
  await page.clock.install();
  await button(page, 'Start Work').click();
  await expect(button(page, 'Stop Work')).toBeVisible();
  await page.clock.fastForward('48:00');
  await button(page, 'Stop Work').click();
  await button(page, 'Save').click();
  await expect(box(page)).toContainText('Evidence Allowed');
  await page.waitForTimeout(300); // written to the store
  await page.close();

  const restarted = await context.newPage();
  await restarted.goto(PHONE);
  await expect(restarted).toHaveURL(/#calendar$/);
});
