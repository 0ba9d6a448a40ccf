import { beforeEach, expect, test, vi } from 'vitest';
import { connection } from '../lib/connection';
import { ActionLevel, reportAppActionLog } from './app-action-log';
import { application } from './application';
import { reportErrorEx, reportErrorsFromLocalStorage } from './error-log';

const state: Record<string, unknown> = {};
const fetched = vi.spyOn(window, 'fetch');
let answer: () => Promise<Response>;

Object.assign(application, { AppModel: { get: (name: string) => state[name] }, VUVeruda: {} });
Object.assign(connection, { baseUrl: '/', serviceRoot: '/svc/', headers: () => ({}) });

beforeEach(() => {
  Object.assign(state, { OnlineState: true, Version: '5.1', Features: undefined, RDUserNo: 7, AppSessionNo: 0 });
  localStorage.clear();
  answer = async () => Response.json(null);
  fetched.mockClear();
  fetched.mockImplementation(() => answer());
});

const sent = () => fetched.mock.calls.map(([, request]) => JSON.parse(String(request?.body)));
const stored = (key: string) => JSON.parse(localStorage.getItem(key) ?? 'null');
const notes = (text: string) => text.split('reported from local storage').length - 1;

test('a burst goes out in batches, one after the other', async () => {
  for (let count = 0; count < 24; count += 1) reportErrorEx(undefined, 'save', `${count}`);
  await vi.waitFor(() => expect(sent().map(batch => batch.length)).toEqual([1, 10, 10, 3]));
  for (let count = 0; count < 24; count += 1) reportAppActionLog(ActionLevel.button, ['Button']);
  await vi.waitFor(() => expect(sent().map(batch => batch.length)).toEqual([1, 10, 10, 3, 1, 20, 3]));
});

test('what cannot be sent waits on the device, with a note for each time', async () => {
  state.OnlineState = false;
  reportErrorEx(undefined, 'offline', 'first');
  expect(fetched).not.toHaveBeenCalled();
  answer = () => Promise.reject(new TypeError('no connection'));
  reportErrorsFromLocalStorage();
  await vi.waitFor(() => expect(stored('Errors')).toHaveLength(1));
  state.OnlineState = true;
  answer = async () => Response.json(null);
  reportErrorEx(undefined, 'online', 'second');
  await vi.waitFor(() => expect(sent()).toHaveLength(3));
  const data = sent().map(([error]) => error.AppErrorIncidents[0].ErrorData);
  expect(data.map(notes)).toEqual([1, 0, 2]);
  expect(data[2]).toMatch(/^Offline \nfirst/);
  expect(stored('Errors')).toEqual([]);
});

test('a long time offline never fills the device: the newest records stay', () => {
  state.OnlineState = false;
  for (let count = 0; count < 30; count += 1) reportErrorEx(undefined, `${count}`, 'x'.repeat(50_000));
  const kept = stored('Errors').map(({ ProcedureName }: { ProcedureName: string }) => Number(ProcedureName));
  expect(kept.length).toBeGreaterThan(10);
  expect(kept.at(-1)).toBe(29);
  expect(localStorage.getItem('Errors')?.length).toBeLessThan(1_000_000);
});

test('a script error is told by its stack; only what describes itself has a description', async () => {
  const withoutMessage = Object.assign(new TypeError('no name'), { stack: 'draw@http://here/page.js:1:2' });
  reportErrorEx(withoutMessage, 'save');
  reportErrorEx({ number: 500, description: 'broken' });
  await vi.waitFor(() => expect(sent().flat()).toHaveLength(2));
  const [script, request] = sent().flat();
  const [item] = script.AppErrorIncidents[0].AppErrorStackItems;
  expect([script.ErrDescription, item.ModuleName]).toEqual(['', 'TypeError: no name']);
  expect([request.ErrNumber, request.ErrDescription]).toEqual([500, 'broken']);
});

test('an error names the place that caught it', async () => {
  const stack = 'TypeError: broken\n    at draw (http://here/page.js:1:2)\n    at http://here/page.js:3:4';
  reportErrorEx({ number: 500, description: 'broken', stack }, 'draw', '', 'It broke.');
  await vi.waitFor(() => expect(sent()).toHaveLength(1));
  const [error] = sent().flat();
  const [{ AppErrorStackItems: items, ...incident }] = error.AppErrorIncidents;
  expect(error).toMatchObject({ ComponentName: '', ModuleName: '(http://here/page.js:1:2)', ErrNumber: 500 });
  expect(items.map((item: { Trap: boolean }) => item.Trap)).toEqual([false, true, false]);
  expect(incident).toMatchObject({ AppMajorVer: '5', AppMinorVer: '1', AppRevisionVer: 0, AppBuildVer: 0 });
});

test('no session, password or card number ever stands in a log', async () => {
  const body = JSON.stringify({ SessionID: 'secret-1', NewPassword: 'secret-2 "quoted"' });
  const data = JSON.stringify({ body, ProductCardDigits: 'secret-3', PXAuth: 'secret-4' });
  reportErrorEx({ description: '5600 1712 3456 7890' }, 'save', data, 'GET /file?n=1&sessionID=secret-5&m=2');
  reportErrorEx(undefined, 'push', 'TokenID: 0123456789abcdef');
  await vi.waitFor(() => expect(sent().flat()).toHaveLength(2));
  const text = JSON.stringify(sent());
  expect(text).not.toMatch(/secret|quoted|3456|abcde/);
  expect(text).toMatch(/XXXX7890.*&sessionID=&m=2.*TokenID: cdef/);
});

test.each([
  [undefined, [1, 2, 128]],
  [{ AppAction_LoggingLevel: '6' }, [2]],
  [{}, []],
])('with the settings %j the levels %j are recorded', async (Features, levels) => {
  state.Features = Features;
  for (const level of [1, 2, 128]) reportAppActionLog(level, ['Function', 'main'], 'detail');
  reportErrorsFromLocalStorage();
  await vi.waitFor(() =>
    expect(
      sent()
        .flat()
        .map(action => action.LoggingLevel),
    ).toEqual(levels),
  );
  const [action] = sent().flat();
  if (action)
    expect(action).toMatchObject({ RDUserNo: 7, AppSessionNo: '', ActionLevel3: '', Detail: 'Online \ndetail' });
});
