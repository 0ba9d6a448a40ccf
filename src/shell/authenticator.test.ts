import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { openRecordStore } from '../lib/record-store';
import { AppStateModel } from '../models/appstate';
import { UserModel } from '../models/user';
import { application, type Shell } from '../services/application';
import { showLoadingPrompt } from '../services/loading-prompt';
import { pages } from '../services/screen';
import { PageView } from '../views/common/page';
import { Authenticator } from './authenticator';

class TestPage extends PageView {
  constructor(readonly isLogin = false) {
    super();
  }
  render() {}
}

const goHome = vi.fn();
const forgetRecords = vi.fn();
let authenticator: Authenticator;
let calendar: TestPage;
let ran: string[];

beforeAll(() => openRecordStore({ version: 1, stores: ['App', 'AppState', 'User'], secrets: [] }));

beforeEach(() => {
  vi.clearAllMocks();
  location.hash = '#callreport/12/34';
  UserModel.attributes = { RDUserNo: 9001 };
  ran = [];
  authenticator = new Authenticator();
  Object.assign(application, {
    VUVeruda: {
      run: async () => pages.changePage(new TestPage(true)),
      changePage: (page, suppressRender) => pages.changePage(page, suppressRender),
      goHome,
      forgetRecords,
    } as Partial<Shell>,
  });
  pages.authenticateView = undefined;
  calendar = new TestPage();
  pages.changePage(calendar);
});

const refuseTwo = () => {
  for (const name of ['first', 'second']) {
    authenticator.authenticate(() => ran.push(`${name} ${pages.currentPageView === calendar}`));
  }
};

test('one login brings the page back, then repeats each refused request once, in order', async () => {
  refuseTwo();
  const login = pages.currentPageView;
  expect(login).toMatchObject({ isLogin: true });
  await authenticator.loginSucceeded();
  expect(ran).toEqual(['first true', 'second true']);
  expect(login?.el.isConnected).toBe(false);
  pages.changePage(new TestPage());
  expect(ran).toHaveLength(2);
});

test('another user gets nothing of the work that was interrupted', async () => {
  AppStateModel.set({ CurrentView: '#callreport/12/34', ParentCallReport: { StoreJobNo: 12 } });
  refuseTwo();
  authenticator.userChanges(9001, '9001');
  expect(pages.authenticateView).toBe(calendar);

  authenticator.userChanges(9001, 9002);
  await authenticator.loginSucceeded();
  expect(ran).toEqual([]);
  expect(calendar.el.isConnected).toBe(false);
  expect(AppStateModel.toJSON()).toEqual({});
  expect(forgetRecords).toHaveBeenCalledOnce();
  expect(goHome).toHaveBeenCalledOnce();
});

test('an answer that comes after the logout does not hold up the next login', async () => {
  location.hash = '#login';
  pages.changePage(new TestPage(true));
  refuseTwo();
  await authenticator.loginSucceeded();
  expect(ran).toEqual([]);
  expect(goHome).toHaveBeenCalledOnce();
});

test('whoever waits for a login that is asked for already does not cover it', () => {
  refuseTwo();
  showLoadingPrompt('Loading');
  authenticator.authenticate();
  expect(document.querySelector('.loading-prompt')).toBeNull();
});
