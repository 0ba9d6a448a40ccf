import { expect, test, vi } from 'vitest';
import { connection } from '../../lib/connection';
import { openRecordStore, recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application, type Shell } from '../../services/application';
import { callService } from '../../services/web-service';
import { Authenticator } from '../../shell/authenticator';
import { LoginPage } from './login';

vi.mock('../../services/web-service', { spy: true });

openRecordStore({ version: 1, stores: ['App', 'AppState', 'User'], secrets: [] });

await loadLocalizedStrings('en');

test('nobody gets the employee of the user before, though the device could not be read at the start', async () => {
  await recordStore.put('User', { RDUserNo: 7, Employee: { PK: 70 } }, 'current');
  vi.spyOn(recordStore, 'get').mockRejectedValueOnce(new DOMException('', 'UnknownError'));
  await expect(UserModel.load()).rejects.toThrow();
  application.Authenticator = new Authenticator();
  application.VUVeruda = { forgetRecords: () => undefined } as Shell;
  const json = { Features: '{}', Permissions: '{}', UserSettings: '{}' };
  vi.mocked(callService).mockResolvedValueOnce({ Authenticated: true, RDUserNo: 8, EmployeeNo: 80, ...json });
  connection.request = vi.fn().mockRejectedValue(new Error('no employee comes'));

  const page = new LoginPage();
  page.render();
  void page.login(); // stays on asking for the employee
  await vi.waitFor(async () => expect(await recordStore.get('User', 'current')).toMatchObject({ RDUserNo: 8 }));
  expect([AppModel.get('RDUserNo'), UserModel.get('Employee')]).toEqual([8, undefined]);
});
