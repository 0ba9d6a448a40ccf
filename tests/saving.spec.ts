import type { Page } from '@playwright/test';
import { box, expect, type Service, start, test } from './journey';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const press = (page: Page, name: string) => box(page).getByRole('button', { name, exact: true }).click();

async function work(page: Page) {
  await page.clock.install();
  await start(page, 'callreport/5003/8003');
  await button(page, 'Start Work').click();
  await page.clock.fastForward('15:00');
  await button(page, 'Stop Work').click();
}

async function answer(page: Page) {
  await start(page, 'callreport/5001/8001/survey');
  await page.getByLabel('Gaps').check();
}

async function changeAdminTime(page: Page) {
  await start(page, 'admintime/8029');
  await page.getByRole('button', { name: /^Delete/ }).click();
}

async function changeOrder(page: Page) {
  await start(page, 'callreport/5025/8025');
  await page.getByRole('button', { name: /^Assembly Work/ }).click();
  await page.getByRole('spinbutton').first().fill('1');
}

async function move(page: Page) {
  await start(page, 'reschedule?assignmentid=8010');
  await page.getByRole('button', { name: /^Begin Time:/ }).click();
  await box(page).locator('input[type=time]').fill('11:15');
  await press(page, 'OK');
}

async function plan(page: Page) {
  await start(page, 'addassignment/2030-05-06');
  await button(page, 'Select Stores').click();
  await box(page).locator('.search input').fill('Corner');
  await box(page).getByRole('checkbox', { name: '24 Corner #101' }).check();
  await press(page, 'Add Stores');
  await button(page, 'Select Job').click();
  const day = page.waitForResponse(/rescheduletimecollection/);
  await box(page).getByRole('button', { name: 'Price and stock check' }).click();
  await day;
}

/** A list may be old, so its work is looked at first; nobody has to wait until that succeeds. */
async function skip(page: Page, service: Service) {
  await start(page);
  await page.locator('.time-list:visible .tccContent').first().click();
  await press(page, 'Skip Request');
  await box(page).getByRole('combobox').selectOption({ index: 1 });
  await service.prepare({ path: 'time/assignment/', method: 'GET', status: 503 });
}

for (const { name, edit, save, sent } of [
  { name: 'a visit', edit: work, save: 'Save', sent: ['PUT callreports/5003 200'] },
  { name: 'its answers', edit: answer, save: 'Save QA Draft', sent: ['PUT surveys/5001 200'] },
  { name: 'admin times', edit: changeAdminTime, save: 'Save', sent: ['PUT callreports/5029 200'] },
  { name: 'a work order', edit: changeOrder, save: 'Done', sent: ['PUT callreports/5025 200'] },
  {
    name: 'another time',
    edit: move,
    save: 'OK',
    sent: ['POST validateemployeeskills/ 200', 'PUT time/assignment/8010 200'],
  },
  {
    name: 'new work',
    edit: plan,
    save: 'Schedule Assignment',
    sent: ['GET employeeinfo/42 200', 'PUT time/assignment/0 200'],
  },
  {
    name: 'a skip',
    edit: skip,
    save: 'Request Skip',
    sent: ['GET time/assignment/8017 503', 'PUT time/assignment/8017 200'],
  },
]) {
  test(`a save of ${name} sends what it needs, and nothing else`, async ({ page, service }) => {
    await edit(page, service);
    const isLog = ({ address }: { address: string }) => address.includes('appactions');
    const readRequests = async () => (await service.sent('svc/')).filter(request => !isLog(request));
    const before = (await readRequests()).length;
    const left = page.url();
    const boxes = await box(page).count();
    await button(page, save).click();
    const isOver = async () => page.url() !== left || (await box(page).count()) !== boxes;
    await expect.poll(isOver).toBe(true);
    const requests = (await readRequests()).slice(before);
    const saves = requests.slice(0, requests.findLastIndex(({ method }) => method === 'PUT') + 1);
    expect(saves.map(({ method, address, status }) => `${method} ${address.replace(/.*svc\//, '')} ${status}`)).toEqual(
      sent,
    );
  });
}
