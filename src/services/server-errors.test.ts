import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { hasInternetConnection } from '../device/network';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { reportErrorEx } from './error-log';
import { MessageBox } from './message-box';
import { displayServerError, type ErrorResponse, type ServerErrorOptions } from './server-errors';

vi.mock('../device/network', { spy: true });
vi.mock('./error-log', { spy: true });
vi.mock('./message-box', { spy: true });

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => {
  vi.clearAllMocks();
  vi.mocked(reportErrorEx).mockReturnValue(undefined);
  vi.spyOn(MessageBox, 'tell').mockResolvedValue({ button: 'OK', isChecked: false });
});

const COMMUNICATION = 'Communication Error';
const END = 'Please try again later or contact the Help Desk.';
const response = (status: number, statusText = '', ErrorMessage = ''): ServerErrorOptions => ({
  errorResponse: { status, statusText, body: { ErrorMessage } },
});
const broken = { errorResponse: new Error('store') as unknown as ErrorResponse };

test.each<[string, ServerErrorOptions, string, string]>([
  ['no answer', response(0, 'error'), COMMUNICATION, 'There was a problem contacting the server. Please try again.'],
  ['a fault', response(500, 'Broken'), COMMUNICATION, '500 - Broken'],
  ['a fault with its reason', response(500, 'Broken', 'No disk < here'), COMMUNICATION, 'No disk &lt; here'],
  ['a rule of the firm', response(555, '', 'Not today'), 'Server Error', 'Not today'],
  ['a time-out on the way', response(504, 'timeout'), COMMUNICATION, '504 - Could not connect to server.'],
  [
    'the words of the caller',
    { ...response(500), header: 'Sorry', message: 'It failed.' },
    'Sorry',
    'There was an error processing the last request: It failed.',
  ],
  ['a local store', broken, COMMUNICATION, ''],
  [
    'a refused file',
    { errorResponse: { status: 403, statusText: 'Forbidden', isTransfer: true } },
    COMMUNICATION,
    '403 - Forbidden',
  ],
  ['nothing', {}, '', ''],
])('%s is shown in one form', async (_, options, header, text) => {
  expect(await displayServerError({ ...options, objectName: 'Survey' })).toBe(true);
  const sentences = [text, 'Item being processed: Survey.', END].filter(Boolean).join(' ');
  expect(MessageBox.tell).toHaveBeenCalledExactlyOnceWith(header, sentences, expect.anything());
  expect(reportErrorEx).toHaveBeenCalledTimes(options.errorResponse ? 1 : 0);
});

test('a report tells what failed, and why', async () => {
  await displayServerError({
    ...response(500, 'Broken'),
    objectName: 'Survey',
    data: 'SJA: 1',
    whatHappened: 'It broke.',
  });
  await displayServerError(broken);
  expect(vi.mocked(reportErrorEx).mock.calls).toEqual([
    [{ number: 500, description: 'Broken' }, 'Survey', `${COMMUNICATION}: SJA: 1`, 'It broke.', ''],
    [broken.errorResponse, '', `${COMMUNICATION}: `, '', ''],
  ]);
});

test('a fault that fails several requests at once is told once', async () => {
  await Promise.all(['Calendar', 'Locks'].map(objectName => displayServerError({ ...response(0), objectName })));
  expect(MessageBox.tell).toHaveBeenCalledOnce();
  expect(reportErrorEx).toHaveBeenCalledTimes(2);
});

test.each([403, 470])('%i has a page of its own', async status => {
  expect(await displayServerError(response(status))).toBe(false);
  expect([MessageBox.tell, reportErrorEx].map(each => vi.mocked(each).mock.calls.length)).toEqual([0, 0]);
});

test('without a connection nothing else is to blame, except a full device', async () => {
  vi.mocked(hasInternetConnection).mockReturnValue(false);
  const full = { errorResponse: new DOMException('', 'QuotaExceededError') as unknown as ErrorResponse };
  for (const options of [{}, response(500, 'Broken'), full]) await displayServerError(options);
  const text = `No Internet connection was found. Please reconnect and try again. ${END}`;
  expect(vi.mocked(MessageBox.tell).mock.calls.map(call => call.slice(0, 2))).toEqual([
    [COMMUNICATION, text],
    [COMMUNICATION, text],
    ['Error', `This device has no free space left. Please free some space and try again. ${END}`],
  ]);
});
