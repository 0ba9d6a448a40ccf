import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { openDirections } from '../../device/opening';
import type { Input } from '../../lib/record';
import { StoreInfoModel } from '../../models/information';
import { PunchModel, type TimeLocation } from '../../models/punch';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { PunchLocationDialog, type PunchLocationOptions } from './punch-location-dialog';

vi.mock('../../device/opening', { spy: true });
vi.mock('../../services/web-service', { spy: true });

beforeAll(() => loadLocalizedStrings('en-US'));
afterEach(() => popups.open?.finish());

const PLACE = { Latitude: 41.9, Longitude: -87.6 };
const STORE = new StoreInfoModel({ Address: { Latitude: 41.88, Longitude: -87.63 } } as object);

const open = (Location: Input<TimeLocation>, options: Partial<PunchLocationOptions> = {}) =>
  new PunchLocationDialog({ model: new PunchModel({ Location }), StoreInfo: STORE, ...options }).show();

const press = (name: string) => {
  const buttons = [...(popups.open?.el.querySelectorAll('button') ?? [])];
  const button = buttons.find(({ textContent }) => textContent?.trim() === name);
  button?.click();
  return Boolean(button);
};

test.each<[string, Input<TimeLocation>, Partial<PunchLocationOptions>]>([
  ['appeared to be 0.0 miles', { ...PLACE, LocationCompliance: 'Compliant', ComplianceDistance: '0.0' }, {}],
  [
    'appear to be 2.0 miles',
    { LocationCompliance: 'Non-Compliant', ComplianceDistance: '2' },
    { showAsLocationComplianceAlert: true },
  ],
  ['correct address for the store', { ...PLACE, LocationCompliance: 'Unknown' }, { StoreInfo: undefined }],
  ['unable to determine your location.', { LocationCompliance: 'Unknown' }, {}],
  ['check your device settings', { LocationCompliance: 'Unknown' }, { showAsLocationServicesAlert: true }],
])('says "%s"', (text, location, options) => {
  open(location, options);
  expect(popups.open?.el.textContent).toContain(text);
});

test('leads from the punch to the store, as far as both are known', () => {
  vi.mocked(openDirections).mockReturnValue(undefined);
  open({ LocationCompliance: 'Unknown' });
  expect(press('Map')).toBe(false);
  open(PLACE);
  press('Map');
  open(PLACE, { StoreInfo: { Address: null } });
  press('Map');
  expect(vi.mocked(openDirections).mock.calls).toEqual([
    ['41.9,-87.6', '41.88,-87.63'],
    ['41.9,-87.6', undefined],
  ]);
});

test('turns its alert off only when asked to', async () => {
  vi.mocked(callService).mockResolvedValue({});
  UserModel.set('UserSettings', { ShowPXLocationServicesAlert: '1' }, { silent: true });
  const options = { showAsLocationServicesAlert: true, showCheckBox: true };
  const saved = () => vi.mocked(callService).mock.calls.filter(([, path]) => path === 'inappalerts/');
  open({}, options);
  press('Close');
  expect(saved()).toEqual([]);

  open({}, options);
  popups.open?.el.querySelector('input')?.click();
  press('Close');
  await vi.waitFor(() => expect(popups.open?.el.textContent).toContain('Alert Settings Reminder'));
  expect(saved()).toEqual([
    ['POST', 'inappalerts/', { answer: 'text', body: { name: 'ShowPXLocationServicesAlert', value: 0 } }],
  ]);
  expect(UserModel.get('UserSettings').ShowPXLocationServicesAlert).toBe(0);
});
