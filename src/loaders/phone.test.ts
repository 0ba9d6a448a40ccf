import { beforeEach, expect, test, vi } from 'vitest';
import * as lifecycle from '../device/lifecycle';
import { application, type Shell } from '../services/application';
import { startOnPhone } from './phone';
import { startUp } from './start-up';

vi.mock('../device/lifecycle', { spy: true });
vi.mock('./offline-pages', () => ({ loadOfflinePages: async () => undefined }));
vi.mock('./start-up', () => ({ startUp: vi.fn(async () => undefined) }));

const navigate = vi.fn();
let openRoute: (route: string) => void;

beforeEach(() => {
  vi.clearAllMocks();
  history.replaceState(null, '', '#home');
  Object.assign(application, { VUVeruda: undefined });
  vi.mocked(lifecycle.whenReady).mockImplementation(run => run());
  vi.mocked(lifecycle.systemAlert).mockReturnValue(undefined);
  vi.mocked(lifecycle.onRoute).mockImplementation(open => {
    openRoute = open;
  });
});

const started = async () => {
  await vi.waitFor(() => expect(startUp).toHaveBeenCalledOnce());
  return vi.mocked(startUp).mock.calls[0][0];
};

test('the route that opened the application is its first, and a later one asks the page on screen', async () => {
  vi.mocked(lifecycle.launchRoute).mockResolvedValueOnce('inbox');
  startOnPhone();
  await started();
  expect(location.hash).toBe('#inbox');
  openRoute('calendar');
  expect(location.hash).toBe('#calendar');
  application.VUVeruda = { navigate } as unknown as Shell;
  openRoute('#settings');
  expect([location.hash, navigate.mock.calls]).toEqual(['#calendar', [['#settings', { trigger: true }]]]);
});

test('an unreadable intent and language hold nothing up, and the last photo counts', async () => {
  const intentError = new Error('intent');
  vi.mocked(lifecycle.launchRoute).mockRejectedValueOnce(intentError);
  startOnPhone();
  const [hear] = vi.mocked(lifecycle.onRestoredCapture).mock.calls[0];
  for (const result of ['file://1.jpg', 'file://2.jpg']) hear({ pluginStatus: 'OK', result });
  const options = await started();
  expect(options).toMatchObject({ intentError, languageTag: 'en-US', restoresWork: true });
  expect([options.takePendingResult?.()?.result, location.hash]).toEqual(['file://2.jpg', '#home']);
});
