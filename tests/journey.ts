import { test as base, expect, type Page, type Request } from '@playwright/test';
import type { PreparedAnswer } from '../backend/switches';

export { expect };

interface SentRequest {
  method: string;
  address: string;
  body: Record<string, unknown>;
  status: number;
}

/** Lets time pass only when every request has its answer: on a busy machine one under way would run out of it. */
function answerBeforeTimePasses(page: Page) {
  const underWay = new Set<Request>();
  page.on('request', request => underWay.add(request));
  page.on('requestfinished', request => underWay.delete(request));
  page.on('requestfailed', request => underWay.delete(request));
  const { clock } = page;
  const fastForward = clock.fastForward.bind(clock);
  clock.fastForward = async time => {
    await expect.poll(() => underWay.size, { timeout: 0 }).toBe(0); // the journey has a limit of its own
    await fastForward(time);
  };
}

/** The demo service's own switches. */
export interface Service {
  /** What the next request to a path gets in place of its answer. */
  prepare(answer: PreparedAnswer): Promise<void>;
  expire(): Promise<void>;
  /** Requests to a path so far, in order. */
  sent(path: string): Promise<SentRequest[]>;
}

/** Each journey begins with a fresh day, and fails on any script error. */
export const test = base.extend<{ service: Service }>({
  service: [
    async ({ request, page }, use) => {
      const failures: Error[] = [];
      page.on('pageerror', failure => failures.push(failure));
      answerBeforeTimePasses(page);
      const turn = async (name: string, data = {}) => void (await request.post(`/standin/${name}`, { data }));
      await turn('reset');
      await use({
        prepare: answer => turn('next', answer),
        expire: () => turn('expire'),
        async sent(path) {
          const requests = (await (await request.get('/standin/requests')).json()) as SentRequest[];
          return requests.filter(({ address }) => address.includes(path));
        },
      });
      expect(failures).toEqual([]);
    },
    { auto: true },
  ],
});

/** Fills in the login page that is shown. */
export async function logIn(page: Page, user = 'mara', password = 'journey') {
  await page.locator('[name=username]').fill(user);
  await page.locator('[name=password]').fill(password);
  await page.locator('.login button.main').click();
}

/** Logs in and opens a page. */
export async function start(page: Page, fragment = '', address = '/') {
  await page.goto(address);
  await logIn(page);
  await expect(page).toHaveURL(/#calendar$/);
  await expect(page.locator('.page:visible main')).toBeVisible();
  if (fragment) await visit(page, fragment);
}

/** Follows a link within the client. */
export const visit = (page: Page, fragment: string) =>
  page.evaluate(target => {
    location.hash = target;
  }, fragment);

/** The one box that is open; its text. */
export const box = (page: Page) => page.locator('dialog[open]');

/** Waits until the device has written what an application that is killed now must find again. */
export async function keptForRestart(page: Page, text: string) {
  const readKept = () =>
    new Promise<string>((resolve, reject) => {
      const opening = indexedDB.open('records');
      opening.onerror = () => reject(opening.error);
      opening.onsuccess = () => {
        const reading = opening.result.transaction('AppState').objectStore('AppState').getAll();
        reading.onsuccess = () => resolve(JSON.stringify(reading.result));
        opening.result.close(); // as soon as the answer is there
      };
    });
  const isKept = async () => (await page.evaluate(readKept)).includes(text);
  await expect.poll(isKept, `"${text}" is kept`).toBe(true);
}
