import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { connection } from '../../lib/connection';
import { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import { PunchCollection } from '../../models/punch';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { popups } from '../../services/screen';
import { PunchesDialog } from './punches-dialog';

const request = vi.fn();
const at = (time: string, OptedIn = true) => ({ ClientDateTime: `2024-07-04T${time}-05:00`, OptedIn });

beforeAll(async () => {
  Object.assign(connection, { serviceRoot: 'svc/', request });
  await loadLocalizedStrings('en-US');
});
beforeEach(() => {
  AppModel.set('Features', { TimeBreakMinLimit: '30' }, { silent: true });
});
afterEach(() => popups.open?.finish());

const press = (selector: string) => popups.open?.el.querySelector<HTMLElement>(selector)?.click();
const shownText = () => popups.open?.el.textContent?.replace(/\s+/g, ' ').trim();

test('lists punches by time, explains a short break and a place, and comes back each time', async () => {
  const collection = new PunchCollection([
    { Type: 'Start', Location: { ...at(''), ClientDateTime: '2024-07-04T11:20:00-06:00' } }, // over the border
    { Type: 'Stop', Location: at('12:00:00', false) },
  ]);
  new PunchesDialog({ collection }).show();
  const list = 'Details Stop: 07/04/2024 12:00:00 PM Start: 07/04/2024 12:20:00 PM Back';
  expect(shownText()).toBe(list);
  expect(popups.open?.el.querySelectorAll('button.row')).toHaveLength(1);

  press('.urgent');
  expect(shownText()).toContain('a 30 minute meal break');
  press('button');
  await vi.waitFor(() => expect(shownText()).toBe(list));
  press('button.row');
  expect(shownText()).toContain('Work Location');
  press('button');
  expect(shownText()).toBe(list);
});

test.each<[string, () => object]>([
  ['ok', () => ({ PK: 7, Punches: [{ Type: 'Start', Location: at('08:00:00') }] })],
  ['unauth', () => ({ PK: 7, Punches: [] })],
  [
    'error',
    () => {
      throw new FailedResponse(403, 'error');
    },
  ],
])('answers "%s" when it fetches the punches itself', async (answer, reply) => {
  request.mockImplementation(async () => reply());
  const callback = vi.fn();
  const dialog = new PunchesDialog({ sjaid: 7, callback });
  dialog.show();
  await vi.waitFor(() => expect(callback).toHaveBeenCalledExactlyOnceWith(answer));
  expect(request).toHaveBeenCalledWith('GET', 'svc/time/assignmentwithpunch/7', undefined, undefined);
  if (answer === 'ok') await vi.waitFor(() => expect(shownText()).toContain('Start:'));
  else await dialog.finished;
});
