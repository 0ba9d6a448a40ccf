import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../lib/http';
import { openRecordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { goOffline } from './go-offline';
import { goOnline } from './go-online';
import { ClearLocalStorageData } from './offline-offer';
import { type Step, TryAgain } from './switch-step';
import { SyncEngine } from './sync-engine';

vi.mock('./go-offline', () => ({ goOffline: vi.fn() }));
vi.mock('./go-online', () => ({ goOnline: vi.fn() }));
vi.mock('./offline-offer', () => ({ ClearLocalStorageData: vi.fn() }));

const events: unknown[][] = [];

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App'], secrets: [] });
  await loadLocalizedStrings('en');
  SyncEngine.on('all', (...event) => events.push(event));
});
beforeEach(() => {
  events.length = 0;
  vi.clearAllMocks();
  vi.mocked(ClearLocalStorageData).mockResolvedValue(true);
});

test('an item that wants another attempt holds the others up, and one may append more', async () => {
  AppModel.set('OnlineState', false);
  vi.mocked(goOnline).mockImplementationOnce(async (_tell, run) => {
    const retried = vi.fn().mockRejectedValueOnce(new TryAgain());
    const queue: Step[] = [async () => queue.push(async () => undefined), retried];
    await run(queue);
    expect(retried).toHaveBeenCalledTimes(2);
    await run([]);
    return false;
  });
  await Promise.all([SyncEngine.toggle(), SyncEngine.toggle()]);
  expect(events).toEqual([
    ...[0, 1 / 3, 1 / 3, 2 / 3, 1].map(fraction => ['progresschange', fraction]),
    ['synccomplete', false],
  ]);
});

test.each<[string, () => void, unknown[]]>([
  ['nothing fails', () => undefined, ['synccomplete', true]],
  [
    'the session has ended',
    () => vi.mocked(goOffline).mockRejectedValueOnce(new FailedResponse(401, '')),
    ['requiresauth'],
  ],
  [
    'the client is outdated',
    () => vi.mocked(goOffline).mockRejectedValueOnce(new FailedResponse(470, '')),
    ['syncerror'],
  ],
  ['anything breaks', () => vi.mocked(goOffline).mockRejectedValueOnce(new Error('bug')), ['syncerror']],
  ['the stores cannot be emptied', () => vi.mocked(ClearLocalStorageData).mockResolvedValueOnce(false), ['syncerror']],
])('every switch ends: %s', async (_case, arrange, end) => {
  AppModel.set('OnlineState', true);
  arrange();
  await SyncEngine.toggle();
  expect(events).toEqual([['statuschange', 'Deleting previous offline data...'], end]);
});
