import { expect, test } from 'vitest';
import { clientOf } from './testing.ts';

test('a session ends by time and by logout, and its next request is answered 401', async () => {
  const client = await clientOf('mara');
  expect((await client.ask('GET', 'inbox')).statusCode).toBe(200);
  await client.post('/standin/expire');
  expect((await client.ask('GET', 'inbox/')).statusCode).toBe(401);
  const { SessionID } = await client.logIn();
  expect((await client.ask('GET', `inbox/?SessionID=${SessionID}`)).statusCode).toBe(200);
  await client.ask('DELETE', 'auth/?TokenID=');
  expect((await client.ask('GET', 'inbox/')).statusCode).toBe(401);
});

test('refused accounts tell their reason', async () => {
  for (const reason of [101, 106, 108]) {
    const client = await clientOf(`refused${reason}`);
    expect(await client.logIn()).toEqual({ Authenticated: false, FailureReason: reason });
    await client.ask('DELETE', 'auth/');
    expect((await client.logIn()).Authenticated).toBe(reason === 108);
  }
});

test('a prepared answer meets the next request of its path, once', async () => {
  const client = await clientOf('mara');
  await client.post('/standin/next', { path: 'inbox/', status: 403, reason: 'Not today' });
  await client.post('/standin/next', { path: 'inbox/', status: 555, message: 'No disk' });
  const refused = await client.ask('GET', 'inbox/');
  expect([refused.statusCode, refused.headers.reasonforforbidden]).toEqual([403, 'Not today']);
  const failed = await client.ask('GET', 'inbox/');
  expect([failed.statusCode, failed.json()]).toEqual([555, { ErrorMessage: 'No disk' }]);
  expect((await client.ask('GET', 'inbox/')).statusCode).toBe(200);
});

test('saves last until a reset, and the log keeps no secret', async () => {
  const client = await clientOf('mara');
  const unread = async () => (await client.get<{ UnreadCount: number }>('unreadurgentmessages/')).UnreadCount;
  const before = await unread();
  const [{ PK }] = (await client.get<{ Collection: { PK: number; ReadDate: string }[] }>('inbox/')).Collection.filter(
    message => !message.ReadDate,
  );
  await client.put(`inboxitem/${PK}`, { PK, ReadDate: '2024-07-04T12:00:00+02:00' });
  expect(await unread()).toBe(before - 1);

  const log = await client.get<{ address: string; body: unknown }[]>('/standin/requests');
  expect(log[0].body).toEqual({ Username: 'mara', Password: '***' });
  await client.post('/standin/reset');
  expect(await unread()).toBe(before);
});
