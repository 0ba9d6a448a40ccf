import type { Page } from '@playwright/test';
import { box, expect, logIn, start, test, visit } from './journey';

const PHONE = '/?device=phone';
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const press = (page: Page, name: string) => box(page).getByRole('button', { name, exact: true }).click();
const field = (page: Page, question: string) =>
  page.getByRole('listitem').filter({ hasText: question }).getByRole('textbox');

test('answers are mended, outlive a killed application and an expired session, and are saved', async ({
  page,
  context,
  service,
}) => {
  test.slow(); // goes through the questions twice
  await start(page, 'callreport/5001/8001/survey', PHONE);
  await page.getByLabel('Gaps').check();
  await field(page, 'How many facings').fill('99');
  await field(page, 'Price of the iced tea').fill('much');
  await button(page, 'Done').click();
  await expect(page.getByRole('status')).toHaveText('2 Errors');
  await button(page, 'Next error').click();
  await field(page, 'Price of the iced tea').fill('2.5');
  await expect(page.getByRole('status')).toHaveText('1 Error');
  await field(page, 'How many facings').fill('5');
  await expect(page.getByText('You have unresolved errors')).toBeHidden();
  await field(page, 'What was missing').fill('No tea since Monday');
  await page.close();

  const restarted = await context.newPage();
  await restarted.goto(PHONE);
  await press(restarted, 'OK');
  await expect(field(restarted, 'What was missing')).toHaveValue('No tea since Monday');
  await expect(restarted.getByLabel('Gaps')).toBeChecked();
  await service.expire();
  await button(restarted, 'Save QA Draft').click();
  await logIn(restarted);
  await expect(box(restarted)).toContainText('only saves question answers');
  const saves = (await service.sent('surveys/5001')).filter(({ method }) => method === 'PUT');
  expect(JSON.stringify(saves.at(-1)?.body)).toContain('No tea since Monday');
  await press(restarted, 'OK');

  await visit(restarted, 'callreport/5001/8001');
  await press(restarted, 'OK');
  await restarted.getByRole('link', { name: 'Questions' }).click();
  await field(restarted, 'Price of the iced tea').fill('3');
  await button(restarted, 'Done').dblclick();
  await expect(restarted).toHaveURL(/#callreport\/5001\/8001$/);
  await restarted.goForward(); // would end here after a second step back
  await expect(restarted).toHaveURL(/#callreport\/5001\/8001\/survey$/);
});

test('in a browser a photo is chosen as a file, of every kind that is offered', async ({ page, service }) => {
  await start(page, 'callreport/5001/8001/survey');
  const question = page.getByRole('listitem').filter({ hasText: 'Shelf before the reset' });
  const choosing = page.waitForEvent('filechooser');
  await question.getByRole('button', { name: 'Browse' }).click();
  await (await choosing).setFiles('tests/barcode.png');
  await expect(question).toContainText('barcode.png');
  await button(page, 'Save QA Draft').click();
  await expect(box(page)).toContainText('only saves question answers');
  expect(await service.sent('photoanswer/')).toHaveLength(1);
});
