import { beforeEach, expect, test, vi } from 'vitest';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { popups } from '../../services/screen';
import { openText, press } from '../calendar/testing';
import { answer, prepare, pressAll, sentTo } from '../scheduling/testing';
import { AppSessionDialog } from './appsession';
import type { LoginInfoView } from './logininfo';
import { LoginInfoDialog } from './logininfo-dialog';

vi.mock('../../services/web-service', { spy: true });

const session = { PK: 7, RdUserNo: 9001, ServerLoginDateTime: '2024-05-04T08:00:00', AppEXEName: 'Mobile client' };

beforeEach(async () => {
  await prepare();
  UserModel.set({ Employee: new EmployeeModel({ PK: 42, FirstName: 'Mara' }), RDUserNo: 9001 }, { silent: true });
  answer('appsession/', { Collection: [session] });
  answer('appsession/7', session);
  answer('appsession/8', { PK: 8, RdUserNo: 9002 });
});

const ask = (open: (callback: (answer: string) => void) => unknown) => new Promise(open);

test('everybody sees the own logins, and those of others only with the right', async () => {
  const history = (employeeno?: number) => ask(callback => new LoginInfoDialog({ employeeno, callback }));
  const details = (appsessionid: number) => ask(callback => new AppSessionDialog({ appsessionid, callback }));
  expect([await history(), await history(17), await details(7), await details(8)]).toEqual([
    'ok',
    'unauth',
    'ok',
    'unauth',
  ]);
  UserModel.set('Permissions', { ViewEmployeeInfo: '1' }, { silent: true });
  expect([await history(17), await details(8)]).toEqual(['ok', 'ok']);
});

const clear = (field: string) => popups.open?.el.querySelector<HTMLElement>(`[aria-label="Clear ${field}:"]`)?.click();

test('the logins between two days are asked for only when both are there, in their order', async () => {
  const dialog = new LoginInfoDialog({});
  dialog.show();
  await vi.waitUntil(() => dialog.isOpen);
  const refused = async () => {
    await pressAll('Display');
    const text = openText();
    await pressAll('OK');
    await vi.waitUntil(() => dialog.isOpen);
    return text;
  };
  clear('From Date');
  expect(await refused()).toContain('Select From Date');
  clear('To Date');
  expect(await refused()).toContain('Select From Date & To Date');

  const { range } = dialog.view as LoginInfoView;
  range.set({ FromDate: '2024-05-05T09:00:00', ToDate: '2024-05-04T10:00:00' });
  expect(await refused()).toContain('The To Date should not be earlier than the From Date.');
  expect(sentTo('appsession/')).toHaveLength(1);
  range.set({ ToDate: '2024-05-05T08:00:00' });
  await press('Display');
  await vi.waitUntil(() => sentTo('appsession/').length === 2);
  expect(sentTo('appsession/')[1].path).toContain('FromDate=05%2F05%2F2024&ToDate=05%2F05%2F2024');
});

test('a tapped login shows its details, and the list comes back', async () => {
  const dialog = new LoginInfoDialog({});
  dialog.show();
  await vi.waitUntil(() => dialog.isOpen);
  popups.open?.el.querySelector<HTMLElement>('.row')?.click();
  await vi.waitFor(() => expect(openText()).toContain('Session Number:7'));
  await press('Close');
  expect(dialog.isOpen).toBe(true);
});
