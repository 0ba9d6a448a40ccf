import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { openRecordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { SJACollection, SJAModel } from '../../models/assignment';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { discardUpdates } from '../../offline/discard-updates';
import { SyncEngine } from '../../offline/sync-engine';
import { application } from '../../services/application';
import { MessageBox } from '../../services/message-box';
import { OfflinePage } from './offline';
import { SyncErrPage } from './sync-error';

const phone = vi.hoisted(() => ({ isConnected: true }));
vi.mock('../../device/network', async original => ({
  ...(await original<object>()),
  hasInternetConnection: () => phone.isConnected,
}));
vi.mock('../../offline/discard-updates');

const navigate = vi.fn();
const authenticate = vi.fn();

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App'], secrets: [] });
  await loadLocalizedStrings('en');
  Object.assign(application, { AppModel, VUVeruda: { navigate }, Authenticator: { authenticate } });
});

beforeEach(() => {
  vi.clearAllMocks();
  phone.isConnected = true;
  vi.spyOn(SyncEngine, 'toggle').mockResolvedValue();
  vi.spyOn(MessageBox, 'tell').mockResolvedValue({ button: 'OK', isChecked: false });
});

function openPage(online = true) {
  AppModel.set({ OnlineState: online, DownloadFiles: true });
  const page = new OfflinePage({ online });
  page.render();
  document.body.append(page.el);
  const find = <E extends HTMLElement>(selector: string) => page.el.querySelector(selector) as E;
  return { page, find, text: () => page.el.textContent, button: find<HTMLButtonElement>('.actions button') };
}

test('a switch shows how far it is, cannot be left or started twice, and then changes the mode', async () => {
  const { page, find, text, button } = openPage();
  find('input').click();
  expect(AppModel.get('DownloadFiles')).toBe(false);
  button.click();
  await page.toggle();
  expect(SyncEngine.toggle).toHaveBeenCalledOnce();
  SyncEngine.trigger('statuschange', 'Downloading...');
  SyncEngine.trigger('progresschange', 0.25);
  expect(find<HTMLProgressElement>('progress')).toMatchObject({ value: 0.25, hidden: false });
  expect(text()).toContain('Downloading...');
  expect([button.disabled, page.onNavigate(), find('input')]).toEqual([true, false, null]);

  SyncEngine.trigger('synccomplete', true);
  await vi.waitUntil(() => !AppModel.get('OnlineState'));
  expect(text()).toMatch(/You are now Offline.*Go Online/s);
  expect(text()).not.toContain('Downloading');
  expect([button.disabled, page.onNavigate(), find('progress').hidden]).toEqual([false, true, true]);
  page.remove();
});

test.each<[string, unknown[], () => void]>([
  ['a failure leaves everything as it was', ['syncerror'], () => expect(navigate).not.toHaveBeenCalled()],
  [
    'what must be resolved is listed',
    ['synccomplete', false],
    () => expect(navigate).toHaveBeenCalledWith('#syncerr', { trigger: true }),
  ],
  [
    'a lost session is renewed, and the switch starts anew',
    ['requiresauth'],
    () => {
      authenticate.mock.calls[0][0]();
      expect(SyncEngine.toggle).toHaveBeenCalledTimes(2);
      SyncEngine.trigger('syncerror');
    },
  ],
])('%s', async (_case, [event, ...values], check) => {
  const { page, button } = openPage(false);
  expect(page.el.textContent).not.toMatch(/Note:|Download Documents/);
  button.click();
  SyncEngine.trigger(event as string, ...values);
  await Promise.resolve();
  await Promise.resolve();
  check();
  expect([button.disabled, page.onNavigate(), AppModel.get('OnlineState')]).toEqual([false, true, false]);
  page.remove();
});

test('without a connection no switch starts', () => {
  phone.isConnected = false;
  const { page, button } = openPage();
  button.click();
  expect(MessageBox.tell).toHaveBeenCalledOnce();
  expect(SyncEngine.toggle).not.toHaveBeenCalled();
  expect(button.disabled).toBe(false);
  page.remove();
});

const day = '2024-07-04T00:00:00';
const at = (hour: string) => `2024-07-04T${hour}:00:00`;
const findings = (...kinds: ('IsError' | 'IsWarning')[]) => kinds.map(kind => ({ [kind]: true, Message: '' }));

function openErrors() {
  const assignments = [
    { PK: 1, BeginDate: '2024-07-05T00:00:00', ValidationMessages: findings('IsWarning', 'IsWarning') },
    { PK: 2, BeginDate: day, EarliestBeginTime: at('10'), ValidationMessages: findings('IsError', 'IsWarning') },
    { PK: 3, EarliestBeginDate: day, BeginTime: at('09'), EndTime: at('12') },
    { PK: 4, BeginDate: day, BeginTime: at('09'), EndTime: 'x', LatestEndTime: '2024-07-08T11:00:00' },
  ];
  const collection = new SJACollection(assignments.map(each => new SJAModel({ ...each, StoreJobNo: 12 } as object)));
  const page = new SyncErrPage({ collection });
  page.render();
  return { page, entries: () => [...page.el.querySelectorAll('li a')] as HTMLAnchorElement[] };
}

test('findings are listed by day and time, and each entry leads to them', () => {
  const { entries } = openErrors();
  expect(entries().map(({ hash }) => hash)).toEqual([4, 3, 2, 1].map(PK => `#callreportvalidation/12/${PK}`));
  expect(entries()[2].textContent).toMatch(/Validation Errors: 1\s*$/);
  expect(entries()[3].textContent).toMatch(/Validation Warnings: 2\s*$/);
});

test('whoever only had a bad connection is led to the next try', () => {
  const failed = new SJAModel({ PK: 1, ValidationMessages: [{ IsTriedAgain: true }] } as object);
  const hasWay = [[failed], openErrors().page.collection.models].map(assignments => {
    const page = new SyncErrPage({ collection: new SJACollection(assignments) });
    page.render();
    return page.el.querySelector('.actions a') !== null;
  });
  expect(hasWay).toEqual([true, false]);
});

test('a discard is confirmed first, and leads back to the switch', async () => {
  const { page, entries } = openErrors();
  const confirm = vi.spyOn(MessageBox, 'confirm').mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  await page.discard();
  expect(discardUpdates).not.toHaveBeenCalled();
  expect(entries()).toHaveLength(4);
  vi.mocked(discardUpdates).mockResolvedValue(true);
  await page.discard();
  expect(confirm).toHaveBeenCalledTimes(2);
  expect(discardUpdates).toHaveBeenCalledOnce();
  expect(entries()).toEqual([]);
  expect(page.el.querySelector('a')?.hash).toBe('#offline');
  expect(page.el.querySelector('button')).toBeNull();
});
