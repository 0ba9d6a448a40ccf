import { expect, logIn, start, test, visit } from './journey';

const unread = 'New plan for the cold shelf';

test('a message counts as read once it is left, unless it is marked', async ({ page, service }) => {
  await start(page);
  await page.getByRole('link', { name: 'Inbox 1' }).click();
  await expect(page.locator('.unread')).toContainText(unread);

  await page.getByText(unread).click();
  await page.getByRole('button', { name: 'Mark As Unread' }).click();
  await page.locator('.actions .back').click();
  await expect(page.locator('.unread')).toContainText(unread);
  await page.goBack();
  await expect(page).toHaveURL(/#calendar$/);
  await page.getByRole('link', { name: 'Inbox 1' }).click();

  await page.getByText(unread).click();
  await page.locator('.actions .back').click();
  await expect(page.getByText(unread)).toBeVisible();
  await expect(page.locator('.unread')).toHaveCount(0);
  const saved = (await service.sent('inboxitem/')).map(({ body }) => body.ReadDate);
  expect(saved).toEqual([null, expect.stringMatching(/T\d\d:\d\d:\d\d[+-]\d\d:\d\d$/)]);
});

test('the way back from a message waits for a login, and is one step however often it was asked for', async ({
  page,
  service,
}) => {
  await start(page, 'inbox');
  await page.getByText(unread).click();
  await expect(page.getByRole('button', { name: 'Mark As Unread' })).toBeVisible();
  await service.expire();
  await page.goBack();
  await expect(page.locator('.login')).toBeVisible();
  await page.goBack();
  await logIn(page);
  await expect(page).toHaveURL(/#inbox$/);
  await expect(page.getByText(unread)).toBeVisible();
  const saved = (await service.sent('inboxitem/')).map(({ status }) => status);
  expect(saved).toEqual([401, 200]);
});

test('files open with the session, links without it', async ({ page, context }) => {
  const opened: string[] = [];
  await context.route(/docbytes|example\.com/, route => {
    opened.push(
      route
        .request()
        .url()
        .replace(/(sessionID=).+/, '$1*'),
    );
    return route.fulfill({ body: '' });
  });
  await start(page, 'inbox/3001');
  await page.getByText('Cold shelf plan (').click();
  await expect.poll(() => opened).toHaveLength(1);
  await visit(page, 'callreport/5001/8001/0/docs');
  await page.getByText('How to reset').click();
  await expect.poll(() => opened).toHaveLength(2);
  await page.getByText('Film').click();
  await expect.poll(() => opened).toHaveLength(3);
  expect(opened).toEqual([
    expect.stringMatching(/\/docbytes\/\d+\?sessionID=\*$/),
    expect.stringMatching(/\/jobinstructiondocbytes\/\d+\?sessionID=\*$/),
    'https://example.com/shelf-film',
  ]);
});

test('nothing that comes in a message or link can run, load a page or learn the session', async ({ page, context }) => {
  const asked: string[] = [];
  await context.route('https://evil.example/**', route => {
    asked.push(route.request().url());
    return route.fulfill({ body: '' });
  });
  const run = 'window.hacked = true';
  const link = {
    PK: 1,
    Title: `<img src=x onerror="${run}">`,
    FileSize: '',
    FileNameExt: '',
    URL: `javascript:${run}`,
  };
  const file = {
    ...link,
    PK: 2,
    Title: 'Foreign file',
    FileNameExt: '../../plan.pdf',
    URL: 'https://evil.example/plan',
  };
  await page.route('**/message/*', async route => {
    const response = await route.fetch();
    const answer = await response.json();
    const json = {
      ...answer,
      Subject: `<script>${run}</script>Subject`,
      BodyRtf: `<b>Bold</b><script>${run}</script><img src=x onerror="${run}"><svg onload="${run}"></svg>
        <a href="javascript:${run}">tempting</a><iframe src="https://evil.example/frame"></iframe>
        <form action="https://evil.example/"><button>Send</button></form>`,
      MessageAttachments: [link, file],
    };
    await route.fulfill({ response, json });
  });
  await start(page, 'inbox/3001');
  await expect(page.locator('.message-text b')).toHaveText('Bold');
  await expect(page.locator('.message-text').locator('form, iframe, script, svg, [href]')).toHaveCount(0);
  await page.getByText('tempting').click();
  await page.getByText('onerror').click();
  await page.getByText('Foreign file').click();
  await expect.poll(() => asked).toEqual(['https://evil.example/plan']);

  await visit(page, `callreport/${encodeURIComponent(`<img src=x onerror=${run}>`)}/1`);
  await expect(page.getByRole('heading', { name: 'Invalid URL' })).toBeVisible();
  expect(await page.evaluate(() => 'hacked' in window)).toBe(false);
});

for (const [locale, logIn, settings] of [
  ['en-GB', 'Log In', 'Settings'],
  ['fr-CA', 'Se connecter', 'Paramètres'],
  ['es-MX', 'Iniciar sesión', 'Configuración'],
]) {
  test.describe(locale, () => {
    test.use({ locale });
    test('shows the client in its language', async ({ page }) => {
      await page.goto('/');
      await expect(page.locator('.login button.main')).toHaveText(logIn);
      await start(page, 'settings');
      await expect(page.locator('.bar h1:visible')).toHaveText(settings);
    });
  });
}
