import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../lib/http';
import { application } from './application';
import { checkUnreadUrgent } from './inbox-check';
import { callService } from './web-service';

vi.mock('./web-service', { spy: true });

const request = vi.mocked(callService);
const mail = { UnreadCount: 3, HasUrgentMessages: true };
const unread = { unreadCount: 3, hasUrgentMessages: true };
const none = { unreadCount: 0, hasUrgentMessages: false };
const authenticate = vi.fn();

beforeEach(() => Object.assign(application, { Authenticator: { authenticate } }));
afterEach(() => vi.resetAllMocks());

test('one request answers all who ask meanwhile', async () => {
  request.mockResolvedValueOnce(mail);
  expect(await Promise.all([checkUnreadUrgent(), checkUnreadUrgent(true), checkUnreadUrgent()])).toEqual([
    unread,
    unread,
    unread,
  ]);
  expect(request).toHaveBeenCalledOnce();
});

test('whoever asked before a new login is answered after it', async () => {
  request.mockRejectedValueOnce(new FailedResponse(401, '')).mockResolvedValueOnce(mail);
  authenticate.mockImplementationOnce(retry => retry());
  expect(await checkUnreadUrgent()).toEqual(unread);
});

test.each([
  [401, true],
  [500, false],
])('a failure with %i counts as no mail', async (status, ignoreAuthenticate) => {
  request.mockRejectedValueOnce(new FailedResponse(status, ''));
  expect(await checkUnreadUrgent(ignoreAuthenticate)).toEqual(none);
  expect(authenticate).not.toHaveBeenCalled();
});
