import type { Page } from '@playwright/test';
import { box, expect, keptForRestart, start, test, visit } from './journey';
import { followWrites, rewind } from './rewind';

const PHONE = '/?device=phone';
const BEGIN = new Date('2026-07-07T09:00:00-04:00');
const LATER = new Date('2026-07-07T10:05:00-04:00');

const VISIT = 'callreport/5002/8002';
const TYPED = 'The freezer is broken';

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
  await start(page, VISIT, PHONE);
  await button(page, 'Start Work').click();
  await page.getByRole('link', { name: 'Questions' }).click();
  await note(page).fill(TYPED);
  await keptForRestart(page, TYPED);
  const loads = (await service.sent('callreports/')).length;
  const devtools = await phone.newCDPSession(page);
  const killed = new Promise(done => phone.once('close', done));
  await devtools.send('Browser.crash').catch(() => undefined);
  await killed;

  const { phone: again, page: restarted } = await launch(LATER);
  await restarted.goto(PHONE);
  await expect(box(restarted)).toContainText('Recover Unsaved Changes?');
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(note(restarted)).toHaveValue(TYPED);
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
  await start(page, VISIT, PHONE);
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

test('an application that is killed while a page opens goes on with the one before', async ({ page, context }) => {
  await startWork(page);
  await keptForRestart(page, 'CurrentModelDirty":true');
  await page.route('**/callreportsurveylock**', () => {});
  await page.getByRole('link', { name: 'Questions' }).click();
  await expect(page).toHaveURL(/survey$/);
  await page.close();

  const restarted = await context.newPage();
  await restarted.goto(PHONE);
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(button(restarted, 'Stop Work')).toBeVisible();
});

test('numbers that were on their way to a slow visit are still unsaved after a restart', async ({
  page,
  context,
  service,
}) => {
  await start(page, 'inbox', PHONE);
  await visit(page, 'callreport/5025/8025/keyrecpo');
  const numbers = page.getByLabel('Key Rec', { exact: true }).or(page.getByLabel('PO', { exact: true }));
  await numbers.first().waitFor();
  for (const [index, number] of (await numbers.all()).entries()) await number.fill(`7${index}`);
  await service.prepare({ path: 'lastallowedstartstop', delayMs: 60_000 });
  await button(page, 'Done').click();
  await expect(page).toHaveURL(/8025$/);
  await keptForRestart(page, 'CurrentModelDirty":true');
  await page.close();

  const restarted = await context.newPage();
  await restarted.goto(PHONE);
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(restarted.getByLabel('Key Rec', { exact: true }).first()).toHaveValue('70');
  await button(restarted, 'Done').click();
  await expect(restarted).toHaveURL(/8025$/);
  await expect(button(restarted, 'Save')).toBeEnabled();
});

test('who leaves recovered work before it is there is asked once more', async ({ page, context }) => {
  await start(page, VISIT, PHONE);
  await page.getByRole('link', { name: 'Questions' }).click();
  await note(page).fill(TYPED);
  await keptForRestart(page, TYPED);
  await page.close();

  const restarted = await context.newPage();
  let arrive = () => {};
  const isLeft = new Promise<void>(resolve => {
    arrive = resolve;
  });
  await restarted.route('**/assets/survey-*', async route => {
    await isLeft;
    await route.continue();
  });
  await restarted.goto(PHONE);
  for (const leave of [() => restarted.goBack(), () => visit(restarted, 'inbox')]) {
    await box(restarted).getByRole('button', { name: 'OK' }).click();
    await expect(restarted).toHaveURL(/survey$/);
    await leave();
    await expect(box(restarted)).toContainText('Recover Unsaved Changes?');
  }
  arrive();
  await box(restarted).getByRole('button', { name: 'OK' }).click();
  await expect(note(restarted)).toHaveValue(TYPED);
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

async function givePhoto(page: Page) {
  await page.getByRole('link', { name: 'Evidence' }).click();
  await button(page, 'Add').click();
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Camera').click();
  await (await choosing).setFiles({ name: 'x.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('ffd8ffe0', 'hex') });
  await button(page, 'OK').click();
  await expect(page.locator('#ulMyEvidenceList li')).toHaveCount(1);
}

/** The page that was kept is offered, and leads to the visit with its clock and answers. */
async function expectWhole(page: Page, view: string, kept: string) {
  await expect(box(page)).toContainText('Recover Unsaved Changes?');
  await button(page, 'OK').click();
  await expect(page).toHaveURL(new RegExp(`${view}$`));
  const typed = kept.includes(TYPED) ? TYPED : '';
  if (view.endsWith('/survey')) await expect(note(page)).toHaveValue(typed);
  if (view !== `#${VISIT}`) await expect(page.locator('.page:visible h1').first()).toBeVisible();
  if (view !== `#${VISIT}`) await page.goBack();
  await expect(button(page, kept.includes('"currentStartTime":"') ? 'Stop Work' : 'Start Work')).toBeVisible();
  await page.getByRole('link', { name: 'Questions' }).click();
  await expect(note(page)).toHaveValue(typed);
}

for (const mode of ['online', 'offline'])
  test(`an application that is killed after any one of its writes goes on with all that was there, ${mode}`, async ({
    page,
    context,
  }) => {
    test.setTimeout(300_000); // a restart for each write
    await followWrites(context);
    const countWrites = () => page.evaluate(() => window.writes);
    await start(page, 'offline', PHONE);
    if (mode === 'offline') await button(page, 'Go Offline').click();
    if (mode === 'offline') await expect(page.getByText('You are now Offline')).toBeVisible();
    const first = await countWrites();
    await visit(page, VISIT);
    await button(page, 'Start Work').click();
    await page.getByRole('link', { name: 'Questions' }).click();
    await note(page).fill(TYPED);
    await button(page, 'Done').click();
    await givePhoto(page);
    await page.goBack();
    await expect(button(page, 'Stop Work')).toBeVisible();
    await keptForRestart(page, `"CurrentView":"#${VISIT}"`);
    const last = await countWrites();
    await page.close();

    const views = new Set<string>();
    for (let count = first; count <= last; count += 1) {
      const { page: restarted, kept } = await rewind(context, count);
      await restarted.goto(PHONE);
      const [, view] = /"CurrentView":"(.*?)"/.exec(kept) ?? [];
      if (view) await expectWhole(restarted, view, kept);
      else await expect(restarted).toHaveURL(/#calendar$/);
      views.add(view);
      await restarted.close();
    }
    expect(views.size).toBe(4); // the visit, its questions and evidence, and none before
  });
