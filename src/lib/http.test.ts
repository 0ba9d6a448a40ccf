import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { path, withQuery } from './address';
import { type FailedResponse, failures, send } from './http';

const fetched = vi.spyOn(window, 'fetch');
const heard = vi.fn();

beforeEach(() => {
  failures.on('failed', heard);
});
afterEach(() => {
  failures.off();
  vi.clearAllMocks();
});

test.each<[string, () => Promise<Response>, Partial<FailedResponse>]>([
  ['a refusal', async () => new Response('', { status: 403 }), { status: 403 }],
  [
    'an error with a text',
    async () => Response.json({ ErrorMessage: 'No.' }, { status: 555 }),
    { body: { ErrorMessage: 'No.' } },
  ],
  ['no connection', () => Promise.reject(new TypeError('offline')), { status: 0, statusText: 'error' }],
  ['a time-out', () => Promise.reject(new DOMException('', 'TimeoutError')), { status: 0, statusText: 'timeout' }],
  ['an empty answer', async () => new Response(''), { status: 200, statusText: 'parsererror' }],
  ['an answer that is no JSON', async () => new Response('<html>'), { status: 200, statusText: 'parsererror' }],
])('%s is told to the sender first, then to everyone', async (_, answer, failure) => {
  fetched.mockImplementationOnce(answer);
  await expect(send('GET', '/here')).rejects.toMatchObject(failure);
  expect(heard).not.toHaveBeenCalled();
  await vi.waitFor(() => expect(heard).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(failure)));
});

test('a request that nobody answers is given up in time', async () => {
  fetched.mockReturnValueOnce(new Promise(() => undefined)); // the native ones of a phone are deaf to the signal
  await expect(send('GET', '/', { timeoutMs: 1 })).rejects.toMatchObject({ status: 0, statusText: 'timeout' });
});

test('a failure never tells the session', async () => {
  fetched.mockRejectedValueOnce(new TypeError());
  await expect(send('GET', '/file?sessionID=secret&n=1')).rejects.toMatchObject({ address: '/file?sessionID=&n=1' });
});

test.each([
  [undefined, null],
  [false, 'false'],
  ['plain text', 'plain text'],
  [{ PK: 1 }, '{"PK":1}'],
])('the body %j goes out as %s', async (body, sent) => {
  fetched.mockResolvedValueOnce(new Response('true'));
  expect(await send('POST', '/', { body })).toBe(true);
  expect(fetched.mock.lastCall?.[1]?.body ?? null).toBe(sent);
  expect(fetched.mock.lastCall?.[1]?.headers).toEqual({ 'Content-Type': 'application/json; charset=utf-8' });
});

test('values from outside cannot leave their place in an address', () => {
  expect(path`time/${'../x?y'}/2024-07-04T09:00:00-05:00`).toBe('time/..%2Fx%3Fy/2024-07-04T09:00:00-05:00');
  expect(withQuery('list/?', { filter: 'a&b=+c', employeeno: null, team: '' })).toBe('list/?filter=a%26b%3D%2Bc&team=');
});
