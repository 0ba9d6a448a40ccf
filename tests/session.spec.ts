import type { Page } from '@playwright/test';
import { box, expect, logIn, start, test, visit } from './journey';

/** The firm's rules for recording time are due after the next login. */
const askForRules = (page: Page) =>
  page.route('**/auth/', async route => {
    const headers = { ...route.request().headers(), connection: 'close' }; // a kept one may hold the answer back
    const response = await route.fetch({ headers });
    const answer = await response.json();
    const Features = JSON.stringify({ ...JSON.parse(answer.Features), LoginAck: '1' });
    await route.fulfill({ response, json: { ...answer, Features } });
  });
const rules = (page: Page) => page.getByRole('heading', { name: 'Timekeeping Reminder' });

test('a wrong password is told, the right one leads to the calendar, and Back does not lead out of it', async ({
  page,
}) => {
  await page.goto('/');
  await logIn(page, 'mara', 'wrong');
  await expect(box(page)).toContainText('Unable to log in with the supplied user name and password.');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await logIn(page);
  await expect(page).toHaveURL(/#calendar$/);
  await page.reload();
  await expect(page.locator('.login')).toHaveCount(0);
});

test('whoever logs out is logged out, also when the web service hears nothing of it', async ({ page }) => {
  await start(page);
  await page.route('**/auth/**', route => route.abort());
  await visit(page, 'logout');
  await expect(page.locator('.login')).toBeVisible();
  await page.goto('/');
  await expect(page.locator('.login')).toBeVisible();
});

test('nobody goes on with the session of another user, who has a window of the same browser', async ({
  page,
  context,
}) => {
  await start(page);
  const other = await context.newPage();
  await other.goto('/#logout');
  await logIn(other, 'toby');
  await expect(other).toHaveURL(/#calendar$/);
  await visit(page, 'inbox');
  await logIn(page);
  await expect(page.getByRole('heading', { name: 'Inbox' })).toBeVisible();
  await other.getByRole('button', { name: 'Month' }).click(); // kept beside the session
  await page.waitForTimeout(300); // written to the store
  await page.goto('/');
  await expect(page.locator('.login')).toBeVisible();
});

test('a first page that cannot be loaded leaves the menu, which leads there again', async ({ page, service }) => {
  await page.goto('/');
  await service.prepare({ path: 'allowedtosee', status: 500 });
  await logIn(page);
  await box(page).getByRole('button', { name: 'OK' }).click();
  await box(page).getByRole('link', { name: 'My Calendar' }).click();
  await expect(page.getByRole('heading', { name: 'My Calendar' })).toBeVisible();
});

test('without the right a page is refused, and Back returns to the one before', async ({ page }) => {
  await page.route('**/auth/', async route => {
    const response = await route.fetch();
    const answer = await response.json();
    await route.fulfill({
      response,
      json: { ...answer, Permissions: '{"SL_View_MyCalendar":"1","EditCallReport":"0"}' },
    });
  });
  await start(page, 'settings');
  await expect(page.getByRole('heading', { name: 'Settings' })).toBeVisible();
  await visit(page, 'callreport/5001/8001/survey');
  await expect(page).toHaveURL(/#unauthorized$/);
  await page.goBack();
  await expect(page.getByRole('heading', { name: 'Settings' })).toBeVisible();
});

for (const fragment of ['timeoff/0/', 'employeeprofile', 'storecalendar', 'callreport/5003/8003']) {
  test(`"${fragment}" waits for a login that brings the employee`, async ({ page, service }) => {
    await page.goto('/');
    await service.prepare({ path: 'employee/profile/42', status: 500 });
    await logIn(page);
    await box(page).getByRole('button', { name: 'OK' }).click();
    await page.goto(`/?again#${fragment}`);
    await logIn(page);
    await expect(page.locator('.page:visible main')).toBeVisible();
    await expect(page).toHaveURL(new RegExp(`#${fragment}$`));
    await expect(page.locator('.login')).toHaveCount(0);
  });
}

test.describe('when the session ends while two requests are out', () => {
  test.beforeEach(async ({ page, service }) => {
    await start(page, 'settings');
    await page.getByText('In-App Alerts').click();
    await service.expire();
    await page.getByRole('switch').evaluateAll((switches: HTMLElement[]) => {
      for (const each of switches) each.click();
    });
    await expect(page.locator('.login')).toHaveCount(1);
    await expect.poll(async () => (await service.sent('inappalerts')).length).toBe(2);
  });

  test('one login brings the page back, both are repeated once, and the rules wait', async ({ page, service }) => {
    await askForRules(page);
    await logIn(page);
    await expect(page.getByLabel('Enable Location Services')).not.toBeChecked();
    await expect(page).toHaveURL(/#settings$/);
    await expect
      .poll(async () => (await service.sent('inappalerts')).map(({ status }) => status))
      .toEqual([401, 401, 200, 200]);
    const repeated = (await service.sent('inappalerts')).slice(2).map(({ body }) => body.name);
    // Sent at once, they may overtake each other on the way.
    expect(repeated.toSorted()).toEqual(['ShowPXLocationComplianceAlert', 'ShowPXLocationServicesAlert']);
    await visit(page, 'calendar');
    await expect(rules(page)).toBeVisible();
  });

  test('another person starts afresh, and sends nothing of it', async ({ page, service }) => {
    await logIn(page, 'toby');
    await expect(page).toHaveURL(/#calendar$/);
    await expect(page.getByLabel('Enable Location Services')).toHaveCount(0);
    expect(await service.sent('inappalerts')).toHaveLength(2);
  });
});

test('a popup keeps what is typed over a new login, and sends it then', async ({ page, service }) => {
  await start(page, 'settings');
  await page.getByText('Change Password').click();
  await page.getByLabel('Old Password').fill('journey');
  await page.getByLabel('New Password').fill(' longer ');
  await page.getByLabel('Confirm Password').fill('Longer');
  await box(page).getByRole('button', { name: 'Change Password' }).click();
  await expect(box(page)).toContainText('New Password and Confirm Password does not match.');
  await box(page).getByRole('button', { name: 'OK' }).click();

  await service.expire();
  await page.getByLabel('Confirm Password').fill('longer');
  await page.getByLabel('Confirm Password').press('Enter');
  await logIn(page);
  await expect(box(page)).toContainText('Your password has been changed.');
  await box(page).getByRole('button', { name: 'OK' }).click();

  await visit(page, 'logout');
  await logIn(page, 'mara', 'longer');
  await expect(page).toHaveURL(/#calendar$/);
});

test('a forgotten password is asked for again after a refusal, with what was typed', async ({ page, service }) => {
  await page.goto('/');
  await expect(page.locator('.login')).toBeVisible();
  await page.evaluate('forgotPassword()'); // as a link in a text of the firm does
  await box(page).getByLabel('User name').fill(' mara ');
  await box(page).getByLabel('Email').fill('mara@example.com');
  const json = { SaveSucceeded: false, ValidationMessages: [{ Message: 'Please try again in a minute.' }] };
  await page.route('**/forgotpassword/', route => route.fulfill({ json }), { times: 1 });
  await box(page).getByRole('button', { name: 'Request Reset' }).click();
  await expect(box(page)).toContainText('Please try again in a minute.');
  await box(page).getByRole('button', { name: 'OK' }).click();

  await box(page).getByLabel('Email').press('Enter');
  await expect(box(page)).toContainText('Your request is being processed.');
  await box(page).getByRole('button', { name: 'OK' }).click();
  await expect(box(page)).toHaveCount(0);
  expect(await service.sent('forgotpassword')).toMatchObject([
    { method: 'POST', body: { Username: 'mara', Email: 'mara@example.com' } },
  ]);
});

test.describe("in a phone's browser", () => {
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 14) Mobile' });

  test('each login invites once to install the application: Close goes on, and getting it logs out', async ({
    page,
  }) => {
    const store = 'https://example.com/android';
    await page.route(store, route => route.fulfill({ body: '' }));
    await page.goto('/');
    await logIn(page);
    await expect(box(page)).toContainText('Get the Zarel Mobile app!');
    await box(page).getByRole('button', { name: 'Close' }).click();
    await expect(page.getByRole('heading', { name: 'My Calendar' })).toBeVisible();
    await expect(box(page)).toHaveCount(0);

    await visit(page, 'logout');
    await logIn(page);
    const download = page.waitForRequest(store);
    await box(page).getByRole('button', { name: 'Get Latest Version' }).click();
    await download;
    await expect(page.locator('.login')).toBeVisible();
    await expect(box(page)).toHaveCount(0);
  });
});

test('a link on the login page leaves what was typed behind it only when the user agrees', async ({
  page,
  service,
}) => {
  await start(page, 'timeoff/0/2027-03-03');
  const reason = page.getByLabel('Reason');
  await reason.fill('Ferry trip');
  await page.getByLabel('All Day').check();
  await service.expire();
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  const ways = [
    () => logIn(page, 'refused102'), // the password has expired
    () => page.getByRole('link', { name: 'Forgot Password?' }).click(),
    () => page.getByRole('link', { name: 'Varnholt' }).click(),
  ];
  for (const leave of ways) {
    const asked = page.waitForEvent('dialog');
    await Promise.all([asked.then(question => question.dismiss()), leave()]);
    expect((await asked).type()).toBe('beforeunload');
  }
  await logIn(page);
  await expect(reason).toHaveValue('Ferry trip');
});

test('what is due after a login comes before the link that has asked for it', async ({ page }) => {
  await askForRules(page);
  await page.goto('/#deeplink?task=sessioninfo&sessionno=1');
  await logIn(page);
  await expect(rules(page)).toBeVisible();
});

test('the rules for recording time come first, and nobody gets around them', async ({ page, service }) => {
  await askForRules(page);
  await page.goto('/');
  await logIn(page);
  await expect(rules(page)).toBeVisible();
  await visit(page, 'settings');
  await expect(page).toHaveURL(/#acknowledge\/false$/);
  await page.getByRole('button', { name: 'I Understand These Expectations' }).click();
  await expect(page).toHaveURL(/#calendar$/);
  const [{ body }] = await service.sent('loginacknowledgement');
  expect(body).toMatch(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d[+-]\d\d:\d\d$/);
});

test('urgent mail opens after the login, then the visit that the firm asks for', async ({ page }) => {
  await page.goto('/');
  await logIn(page, 'lea');
  await expect(page).toHaveURL(/#inbox$/);
  await visit(page, 'settings');
  await expect(page).toHaveURL(/#callreport\/\d+\/\d+$/);
  await page.goBack();
  await expect(page).toHaveURL(/#calendar$/);
});
