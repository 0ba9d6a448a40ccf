import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { connection } from '../../lib/connection';
import { FailedResponse } from '../../lib/http';
import { openRecordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { popups } from '../../services/screen';
import { GeolocationDatacollectionView } from './geolocation-data-collection';

const request = vi.fn();

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App', 'User'], secrets: [] });
  Object.assign(connection, { serviceRoot: 'svc/', request });
  await loadLocalizedStrings('en-US');
});
beforeEach(() => {
  request.mockReset();
  AppModel.set('Features', { Allow_Start_Stop_GeoLoc_Collection: '1' });
});
afterEach(() => popups.open?.finish());

const press = (name: string) =>
  [...(popups.open?.el.querySelectorAll('button') ?? [])]
    .find(({ textContent }) => textContent?.trim() === name)
    ?.click();

test('who had agreed takes back that alone, in spite of a warning, and the whole application knows', async () => {
  const known = { PK: 42, GeoLocOptInDateTime: '07/04/2024 9:00:00 AM', MaxTravelDistance: 60 };
  const employee = new EmployeeModel(known);
  UserModel.set('Employee', employee);
  const ValidationMessages = [{ IsError: false, IsWarning: true, Message: 'Sure?' }];
  request
    .mockResolvedValueOnce({ ...known, MaxTravelDistance: 25 })
    .mockResolvedValueOnce({ SaveSucceeded: false, ValidationMessages })
    .mockResolvedValue({ SaveSucceeded: true });
  const callback = vi.fn();
  new GeolocationDatacollectionView({ model: employee, callback }).show();
  expect(popups.open?.el.textContent).toContain('Location Data Collection Opt Out');
  press('OK');
  await vi.waitFor(() => expect(popups.open?.el.textContent).toContain('Sure?'));
  press('OK');
  await vi.waitFor(() => expect(callback).toHaveBeenCalledWith(null));
  const [, ...saves] = request.mock.calls;
  expect(
    saves.map(([method, address, body]) => [method, address, body.IgnoreWarnings, body.MaxTravelDistance]),
  ).toEqual([
    ['PUT', 'svc/employee/profile/42', false, 25],
    ['PUT', 'svc/employee/profile/42', true, 25],
  ]);
  expect(UserModel.get('Employee').get('GeoLocOptInDateTime')).toBeNull();
  expect(popups.open).toBeUndefined();
});

test.each([
  ['ok', 'Employee Opt In', '1'],
  ['unauth', 'Admin Opt In', '1'],
  ['unauth', 'Employee Opt In', '2'],
])('a link is answered "%s" for the method %s and the setting %s', async (answer, GeoLocOptInMethod, setting) => {
  AppModel.set('Features', { Allow_Start_Stop_GeoLoc_Collection: setting });
  request.mockResolvedValue({ PK: 58, GeoLocOptInMethod });
  const deeplinkcallback = vi.fn();
  new GeolocationDatacollectionView({ employeeno: '58', deeplinkcallback });
  await vi.waitFor(() => expect(deeplinkcallback).toHaveBeenCalledExactlyOnceWith(answer));
  expect(request).toHaveBeenCalledWith('GET', 'svc/employee/profile/58', undefined, undefined);
});

test('an ended session leads to the login, then to the employee again', async () => {
  request
    .mockRejectedValueOnce(new FailedResponse(401, 'error'))
    .mockResolvedValue({ GeoLocOptInMethod: 'Employee Opt In' });
  application.AppModel = AppModel;
  application.Authenticator = { authenticate: (retry?: () => void) => retry?.() } as typeof application.Authenticator;
  const deeplinkcallback = vi.fn();
  new GeolocationDatacollectionView({ deeplinkcallback });
  await vi.waitFor(() => expect(deeplinkcallback).toHaveBeenCalledExactlyOnceWith('ok'));
});
