import type { Page } from '@playwright/test';
import { box, expect, logIn, type Service, start, test, visit } from './journey';

const press = (page: Page, name: string) => box(page).getByRole('button', { name, exact: true }).click();

const PAGES = {
  'callreport/5005/8005': [
    ...['survey', 'evidencelist', '0/docs', 'cardmanagement', 'cardmanagement/cardentry'],
    'signature/3',
  ],
  'callreport/5025/8025': ['assemblywork', 'assemblywork/add', 'storemanagersignature', 'keyrecpo'],
};

for (const [visited, below] of Object.entries(PAGES)) {
  test(`running work is left on purpose only, also from the pages below ${visited}`, async ({ page }) => {
    await start(page, visited);
    await page.getByRole('button', { name: 'Start Work', exact: true }).click();
    const work = page.getByRole('button', { name: 'Stop Work', exact: true });
    const leave = async (answer: string) => {
      await visit(page, 'inbox'); // as a notification does
      await expect(box(page)).toContainText('Your current work period');
      await press(page, answer);
      await expect(box(page)).toHaveCount(0);
    };
    for (const each of below) {
      await visit(page, `${visited}/${each}`);
      await expect(work).toHaveCount(0);
      await leave('Cancel');
      await expect(page).toHaveURL(new RegExp(`${each}$`));
      await page.goBack();
      await expect(work).toBeVisible();
    }
    await visit(page, `${visited}/${below[0]}`);
    await expect(work).toHaveCount(0);
    await leave('Discard Changes');
    await expect(page).toHaveURL(/#inbox$/);
    await visit(page, visited);
    await expect(page.getByRole('button', { name: 'Start Work', exact: true })).toBeVisible();
  });
}

async function changeTime(page: Page, name: string, value: string) {
  await page.getByRole('button', { name }).first().click();
  await box(page).locator('input').fill(value);
  await press(page, 'OK');
}

interface Edit {
  change(page: Page): Promise<void>;
  /** Opens a page that works on the same. */
  goOn?(page: Page): Promise<void>;
}

const EDITS: Record<string, Edit> = {
  travel: {
    change: page => changeTime(page, 'Begin Time:', '05:00'),
    goOn: page =>
      page
        .getByRole('button', { name: /^Select an? .*Address$/ })
        .first()
        .click(),
  },
  'opportunity/4003': {
    change: page => changeTime(page, 'Begin Time:', '10:15'),
    goOn: page => page.getByRole('link', { name: 'Documents' }).click(),
  },
  'reschedule?assignmentid=8010': { change: page => changeTime(page, 'Begin Time:', '10:15') },
  'timeoff/0/': { change: page => page.getByLabel('Reason').fill('Ferry trip') },
};

for (const [fragment, { change, goOn }] of Object.entries(EDITS)) {
  test(`changes of ${fragment} are asked about, and who stays finds the same way back`, async ({ page }) => {
    await start(page, fragment);
    const address = page.url();
    const times = page.getByRole('button', { name: 'Begin Time:' }).first();
    await change(page);
    const leave = async (way: () => Promise<unknown>, answer: string) => {
      const from = page.url();
      await way();
      await expect(box(page)).toContainText('Discard Changes?');
      await press(page, answer);
      await expect(box(page)).toHaveCount(0);
      if (answer === 'Cancel') expect(page.url()).toBe(from);
    };
    if (goOn) {
      await goOn(page);
      await expect(times).toHaveCount(0);
    }
    await leave(() => visit(page, 'inbox'), 'Cancel');
    await leave(() => visit(page, 'settings'), 'Cancel');
    if (goOn) {
      await page.goBack();
      await expect(times).toHaveCount(1);
    }
    await expect(page).toHaveURL(address);
    await leave(() => page.goBack(), 'Cancel');
    await leave(() => page.goBack(), 'Discard Changes');
    await expect(page).toHaveURL(/#calendar$/);
  });
}

test('a browser asks before it loads a page anew that has edits, and only then', async ({ page }) => {
  const asked: string[] = [];
  page.on('dialog', question => {
    asked.push(new URL(page.url()).hash);
    void question.accept();
  });
  await start(page);
  const edits: typeof EDITS = {
    ...EDITS,
    'callreport/5001/8001/survey': { change: () => page.getByLabel('Gaps').check() },
  };
  for (const [fragment, { change }] of Object.entries(edits)) {
    await visit(page, fragment);
    await change(page);
    await page.reload();
  }
  await expect(page.getByLabel('Gaps')).not.toBeChecked();
  await page.locator('main:visible').click({ position: { x: 1, y: 1 } }); // no browser asks whoever has done nothing
  await page.reload();
  expect(asked).toEqual(Object.keys(edits).map(fragment => `#${fragment}`));
});

test('a browser asks nothing before a call, which leaves the edits where they are', async ({ page }) => {
  await start(page, 'callreport/5001/8001/survey');
  await page.getByLabel('Gaps').check();
  page.on('dialog', question => question.dismiss());
  await page.evaluate(() => {
    document
      .querySelector('.page:not([hidden]) main')
      ?.insertAdjacentHTML('afterbegin', '<a href="tel:+1800">Call</a>');
    addEventListener('beforeunload', event => {
      document.title = `asked: ${event.defaultPrevented}`;
    });
  });
  await page.getByRole('link', { name: 'Call' }).click({ noWaitAfter: true });
  await expect(page).toHaveTitle('asked: false');
  await page.evaluate(() => location.reload());
  await expect(page).toHaveTitle('asked: true');
  await expect(page.getByLabel('Gaps')).toBeChecked();
});

test('a visit that is being saved is not left, and then leads back to where it was opened', async ({
  page,
  service,
}) => {
  await page.clock.install();
  await start(page, 'callreport/5003/8003');
  await page.getByRole('button', { name: 'Start Work', exact: true }).click();
  await page.clock.fastForward('15:00');
  await page.getByRole('button', { name: 'Stop Work', exact: true }).click();
  await visit(page, 'inbox');
  await press(page, 'Cancel');

  await service.prepare({ path: 'callreports/5003', method: 'PUT', delayMs: 1500 });
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.goBack();
  await visit(page, 'inbox');
  await expect(page).toHaveURL(/#callreport\/5003\/8003$/);
  await expect(box(page)).toContainText('Evidence Allowed');
  await press(page, 'OK');
  await expect(page).toHaveURL(/#calendar$/);
  await expect(box(page)).toHaveCount(0);
});

test('a refusal that comes while the page asks about its changes leaves that question to be answered', async ({
  page,
  service,
}) => {
  await start(page, 'timeoff/0/2027-03-03');
  await page.getByLabel('All Day').check();
  await page.getByLabel('Reason').fill('Ferry trip');
  await service.prepare({ path: 'svc/blackout', status: 403 });
  await visit(page, 'inbox');
  await expect(box(page)).toContainText('Discard Changes?');
  await page.getByRole('button', { name: 'OK', exact: true }).dispatchEvent('click'); // a tap from just before the question
  await expect(box(page)).toContainText('Unauthorized');
  await press(page, 'OK');
  await press(page, 'Cancel');
  await expect(page.getByLabel('Reason')).toHaveValue('Ferry trip');
  await visit(page, 'settings');
  await press(page, 'Discard Changes');
  await expect(page).toHaveURL(/#settings$/);
});

test('a finding about a save leads to the page where it is mended', async ({ page }) => {
  await page.clock.install();
  await start(page, 'callreport/5002/8002');
  await page.getByRole('button', { name: 'Start Work', exact: true }).click();
  await page.clock.fastForward('45:00');
  await page.getByRole('button', { name: 'Stop Work', exact: true }).click();
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await box(page).getByRole('link').first().click();
  await expect(page).toHaveURL(/#callreport\/5002\/8002\/survey$/);
  await expect(box(page)).toHaveCount(0);
});

for (const [status, text, when] of [
  [403, 'Unauthorized', ''],
  [470, 'Out of Date', ''],
  [470, 'Out of Date', ' after a new login'],
] as const)
  test(`questions that are refused once with ${status}${when} leave the running work as it is, and open at the next tap`, async ({
    page,
    service,
  }) => {
    await start(page, 'callreport/5002/8002');
    await page.getByRole('button', { name: 'Start Work', exact: true }).click();
    if (when) await service.prepare({ path: 'surveylock', status: 401 });
    await service.prepare({ path: 'surveylock', status });
    await page.getByRole('link', { name: 'Questions' }).click();
    if (when) await logIn(page);
    await expect(box(page)).toContainText(text);
    await press(page, 'OK');
    await expect(page).toHaveURL(/#callreport\/5002\/8002$/);
    await expect(page.getByRole('button', { name: 'Stop Work', exact: true })).toBeVisible();
    await page.getByRole('link', { name: 'Questions' }).click();
    await expect(page.getByRole('heading', { name: 'Questions', level: 1 })).toBeVisible();
  });

/** Does not reach the visit, even after a login, and answers the question that follows. */
async function leaveInVain(page: Page, service: Service, choice: string) {
  for (const status of [401, 500]) await service.prepare({ path: 'callreportsurveysbystorejobassignment', status });
  await page.getByRole('button', { name: 'Done' }).click();
  await logIn(page);
  await press(page, 'OK');
  await expect(box(page)).toContainText('Discard Changes?');
  await press(page, choice);
}

for (const [way, open] of Object.entries({
  'in a window of their own': async (page: Page) => {
    const other = await page.context().newPage();
    await other.goto('/#callreport/5002/8002/survey');
    return other;
  },
  'by a notification': async (page: Page) => {
    await visit(page, 'callreport/5002/8002/survey');
    return page;
  },
}))
  test(`questions opened ${way} lead to their visit, with the answers; if it cannot be had they stay, or are given up`, async ({
    page,
    service,
  }) => {
    await start(page, 'inbox');
    const priceOn = (opened: Page) => opened.getByRole('textbox', { name: 'Price on the shelf' });
    const givenUp = await open(page);
    await priceOn(givenUp).fill('2');
    await leaveInVain(givenUp, service, 'Discard Changes');
    await expect(givenUp).toHaveURL(/#(inbox|calendar)$/);

    const opened = await open(page);
    await priceOn(opened).fill('2');
    await leaveInVain(opened, service, 'Cancel');
    await priceOn(opened).fill('3');
    await opened.getByRole('button', { name: 'Done' }).click();
    await expect(opened).toHaveURL(/#callreport\/5002\/8002$/);
    await expect(opened.getByRole('button', { name: 'Save', exact: true })).toBeEnabled();
    await opened.getByRole('link', { name: 'Questions' }).click();
    await expect(priceOn(opened)).toHaveValue('3.00');
  });

test('numbers whose visit cannot be had wait for another Done, and giving them up leaves the items', async ({
  page,
  service,
}) => {
  await start(page, 'inbox');
  await visit(page, 'callreport/5025/8025/keyrecpo');
  const numbers = page.getByLabel('Key Rec', { exact: true }).or(page.getByLabel('PO', { exact: true }));
  await numbers.first().waitFor();
  for (const [index, number] of (await numbers.all()).entries()) await number.fill(`7${index}`);
  for (const _try of [1, 2]) await leaveInVain(page, service, 'Cancel');
  await page.goBack();
  await press(page, 'Discard Changes');
  await expect(page).toHaveURL(/8025$/);
  await visit(page, 'callreport/5025/8025/keyrecpo');
  await expect(numbers.first()).toHaveValue('');
});
