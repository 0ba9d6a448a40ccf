import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { followNetwork } from '../device/network';
import { actAsPhone } from '../device/testing';
import { connection } from '../lib/connection';
import { startUp } from '../loaders/start-up';
import { AppModel } from '../models/app';
import { AppStateModel } from '../models/appstate';
import { application } from '../services/application';
import { carryOut } from '../services/ask';
import { pages, popups } from '../services/screen';
import { callService } from '../services/web-service';
import { press } from '../views/calendar/testing';
import { PageView } from '../views/common/page';
import { openMenu } from '../views/shell/menu';
import { HistoryLog } from './history-log';
import type { RouteRun } from './route-run';

const PAGE = '#settings';
const NEXT = '#stats';
const RULES = '#acknowledge/false';
const VISIT = '#callreport/5001/8001';
const EDITED = '#callreport/5005/8005';

class TestPage extends PageView {
  typed = '';
  mayLeave = true;
  onNavigate = () => this.mayLeave;
  render() {}
}

/** In place of the real pages: each asks for its data first. */
vi.mock('./handlers/work', async () => {
  const { routes } = await import('./routes');
  const open = async (run: RouteRun) => {
    if (connection.isOnline()) await callService('GET', 'data/');
    run.show(new TestPage(), () => HistoryLog.keep(AppStateModel.attributes));
  };
  const names = routes.map(([, name]) => name).filter(name => !['home', 'login', 'logout'].includes(name));
  return { workHandlers: Object.fromEntries(names.map(name => [name, open])) };
});

const USERS = { mara: 42, toby: 58 };
type User = keyof typeof USERS;

const NOTHING = { rules: 0, visits: [] as number[], mayWork: 1 };
const DUE = {
  nothing: NOTHING,
  rules: { ...NOTHING, rules: 1 },
  'a visit': { ...NOTHING, visits: [8001] },
  'a forbidden visit': { ...NOTHING, visits: [8001], mayWork: 0 },
};
/** What the next login brings. */
let due = NOTHING;
let session = '';
/** Who sent the changes that were accepted. */
let changes: string[];
let answerLate = () => {};

const whose = () => session.split(' ')[0] as User;

function answerLogin(user: User) {
  session = `${user} ${crypto.randomUUID()}`;
  return {
    Authenticated: true,
    SessionID: session,
    EmployeeNo: USERS[user],
    RDUserNo: USERS[user],
    RequiredCallReportsOnLogin: due.visits,
    Features: JSON.stringify({ LoginAck: due.rules }),
    Permissions: JSON.stringify({ SL_View_MyCalendar: 1, EditCallReport: due.mayWork }),
    UserSettings: '{}',
  };
}

async function answer(path: string, headers: Record<string, string>, body: string) {
  if (path === 'auth/') return Response.json(answerLogin(JSON.parse(body).Username));
  if (path === 'broken/') return new Response('', { status: 500 });
  const isRefused = headers.PXAuth !== session;
  if (isRefused && path === 'change/slowly/') {
    await new Promise<void>(resolve => {
      answerLate = resolve;
    });
  }
  if (isRefused) return new Response('', { status: 401 });
  if (path.startsWith('change/')) changes.push(whose());
  return Response.json({ StoreJobNo: 5001, PK: USERS[whose()] });
}

const settle = () => new Promise(resolve => setTimeout(resolve, 50));
const shown = () => pages.currentPageView as TestPage;
const isLogin = () => application.VUVeruda.currentPageView?.isLogin === true;

/** The browser takes its time over a step in its history; the router has heard of it when this ends. */
const step = (take: () => void) =>
  new Promise(resolve => {
    addEventListener('hashchange', resolve, { once: true });
    take();
  });

async function go(fragment: string) {
  if (fragment !== location.hash) await step(() => location.assign(fragment));
  await settle();
}

async function logIn(user: User) {
  const form = await vi.waitUntil(() => isLogin() && shown().el.querySelector('form'));
  (form.querySelector('[name=username]') as HTMLInputElement).value = user;
  form.querySelector<HTMLElement>('button.main')?.click();
  await vi.waitUntil(() => !isLogin());
  await settle();
}

const change = (way = '') => void carryOut(() => callService('PUT', `change/${way}`), { isQuiet: true });

/** The session has ended, and this is the first to hear of it. */
async function refuse(request: () => unknown) {
  session = 'over';
  request();
  await vi.waitUntil(isLogin);
}

beforeAll(async () => {
  vi.spyOn(window, 'fetch').mockImplementation((address, { headers, body } = {}) =>
    answer(String(address).split('kelterra.svc/')[1], headers as Record<string, string>, body as string),
  );
  actAsPhone();
  await followNetwork();
  await startUp({ languageTag: 'en-US', restoresWork: true });
  await vi.waitUntil(isLogin);
});

beforeEach(async () => {
  due = NOTHING;
  changes = [];
  AppModel.set('OnlineState', true);
  if (!isLogin()) {
    shown().mayLeave = true;
    await go('#logout');
  }
  await logIn('mara');
  await go(PAGE);
  shown().typed = 'typed';
  AppModel.set({ calendarEmployeeNo: 17, States: [] });
});

const REQUESTS = { 'a change': () => change(), 'the next page': () => go(NEXT), 'a visit': () => go(EDITED) };

test.each<[refused: keyof typeof REQUESTS, isDue: keyof typeof DUE, user: User, now: string, sent: User[]]>([
  ['a change', 'nothing', 'mara', `${PAGE} typed`, ['mara']],
  ['a change', 'rules', 'mara', `${PAGE} typed`, ['mara']],
  ['a change', 'a visit', 'mara', `${PAGE} typed`, ['mara']],
  ['a change', 'nothing', 'toby', '#calendar', []],
  ['a change', 'rules', 'toby', RULES, []],
  ['the next page', 'nothing', 'mara', NEXT, []],
  ['the next page', 'rules', 'mara', RULES, []],
  ['the next page', 'a visit', 'mara', VISIT, []],
  ['the next page', 'a forbidden visit', 'mara', NEXT, []],
  ['the next page', 'nothing', 'toby', '#calendar', []],
  ['a visit', 'rules', 'mara', EDITED, []],
])('%s is refused; with %s due, %s logs in and comes to "%s"', async (refused, isDue, user, now, sent) => {
  due = DUE[isDue];
  shown().mayLeave = refused !== 'a change'; // else it has to be saved first
  await refuse(REQUESTS[refused]);
  await logIn(user);
  expect([`${location.hash} ${shown().typed}`.trim(), changes]).toEqual([now, sent]);
  expect(document.querySelectorAll('.page')).toHaveLength(1);
});

test('what is due comes with the next page, and then that page', async () => {
  due = DUE.rules;
  await refuse(change);
  await logIn('mara');
  await go(NEXT);
  expect(location.hash).toBe(RULES);
  await go('#home');
  expect(location.hash).toBe(NEXT);
});

test('a page that was held up by what is due does not open once the user has gone elsewhere', async () => {
  await refuse(change);
  await logIn('mara');
  let goOn = (_unread: Response) => {};
  const unread = new Promise<Response>(resolve => {
    goOn = resolve;
  });
  vi.mocked(fetch).mockReturnValueOnce(unread);
  await go(NEXT);
  await go('#inbox');
  const page = shown();
  expect(page.typed).toBe('');
  goOn(Response.json({}));
  await settle();
  expect(shown()).toBe(page);
});

test('a page that goes by a new address is still there for who turns back from a slow one', async () => {
  const page = Object.assign(shown(), { onNavigate: undefined }); // nothing to guard
  application.VUVeruda.navigate(`${PAGE}?`, { replace: true });
  vi.mocked(fetch).mockReturnValueOnce(new Promise(() => {}));
  await go(NEXT);
  await vi.waitUntil(() => application.VUVeruda.isAwaitingPage);
  await step(() => history.back());
  await vi.waitUntil(() => !application.VUVeruda.isAwaitingPage);
  expect([location.hash, shown() === page]).toEqual([`${PAGE}?`, true]);
});

test('the menu takes a step of the browser for itself, but not that of a page which has ended', async () => {
  await go(NEXT);
  await vi.waitUntil(() => !shown().typed);
  for (const [goBack, place] of [
    [() => history.back(), NEXT],
    [() => application.VUVeruda.back(), PAGE],
  ] as const) {
    openMenu();
    await step(goBack);
    expect([location.hash, document.querySelector('dialog[open]')]).toEqual([place, null]);
  }
});

test('a required visit that is open already is none any more', async () => {
  await go(VISIT);
  due = DUE['a visit'];
  await refuse(change);
  await logIn('mara');
  await go(NEXT);
  expect([location.hash, changes]).toEqual([NEXT, ['mara']]);
});

test.each<[User, User[], number | null]>([
  ['mara', ['mara', 'mara'], 17],
  ['toby', [], null],
])('a refusal that comes after the login of %s asks for no other', async (user, sent, shownEmployee) => {
  await refuse(() => {
    change();
    change('slowly/');
  });
  await logIn(user);
  answerLate();
  await settle();
  const { calendarEmployeeNo, States } = AppModel.attributes;
  expect([isLogin(), changes, calendarEmployeeNo, States]).toEqual([false, sent, shownEmployee, null]);
});

test('behind the login a page with unsaved work is left only when that is given up, and then sends nothing', async () => {
  const page = shown();
  page.mayLeave = false;
  await refuse(change);
  await go(NEXT);
  expect([isLogin(), location.hash]).toEqual([true, PAGE]);
  page.mayLeave = true;
  await go(NEXT);
  await logIn('mara');
  expect([location.hash, changes]).toEqual([NEXT, []]);
});

test('what a login has covered does not come back after a logout', async () => {
  await refuse(change);
  AppModel.set('OnlineState', false);
  await go(NEXT); // asks for nothing now
  AppModel.set('OnlineState', true);
  await go('#logout');
  await logIn('mara');
  expect([location.hash, changes]).toEqual(['#calendar', []]);
});

test('unsaved work is offered to nobody between a logout and the next login', async () => {
  await go('#logout');
  AppStateModel.set({ CurrentView: EDITED, AllowPreviousView: true });
  await go('#inbox');
  expect([isLogin(), popups.open]).toEqual([true, undefined]);
  const back = logIn('mara');
  await vi.waitUntil(() => popups.open);
  await press('OK');
  await back;
  expect(location.hash).toBe(EDITED);
});

test('whoever reads of a failure only after the next page has come stays there', async () => {
  void carryOut(() => callService('GET', 'broken/'), { goesBack: true });
  await vi.waitUntil(() => popups.open);
  await go(NEXT);
  await press('OK');
  await settle();
  expect(location.hash).toBe(NEXT);
});

test.each([
  ['#inbox', 'OK', EDITED],
  ['#inbox', 'Cancel', '#inbox'],
  ['#opportunity/4001', 'OK', EDITED],
  ['#opportunity/4001', 'Cancel', '#opportunity/4001'],
  ['#assignmentcallreport/8001', 'OK', EDITED],
  [EDITED, 'OK', EDITED],
  ['#home', 'Cancel', '#calendar'],
])('an application that "%s" starts again offers unsaved work first; after %s comes %s', async (first, button, now) => {
  for (const OnlineState of [true, false]) {
    await go(PAGE);
    AppModel.set({ OnlineState });
    AppStateModel.set({ CurrentView: EDITED, CurrentModelDirty: true, AllowPreviousView: true });
    await go(first);
    await go(`${first}?again`); // a tapped notification follows
    expect([location.hash, popups.open?.el.textContent]).toEqual([
      `${first}?again`,
      expect.stringContaining('Recover Unsaved Changes?'),
    ]);
    await press(button);
    await settle();
    expect(location.hash.replace('?again', '')).toBe(now);
    expect(AppStateModel.get('CurrentModelDirty')).toBe(button === 'OK' || undefined);
  }
});
