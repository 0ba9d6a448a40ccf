import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { actAsPhone } from '../device/testing';
import { openRecordStore } from '../lib/record-store';
import { AppStateModel } from '../models/appstate';
import { application } from '../services/application';
import { HistoryLog } from './history-log';

beforeAll(() => {
  openRecordStore({ version: 1, stores: ['AppState'], secrets: [] });
  actAsPhone();
});
beforeEach(() => {
  AppStateModel.attributes = {};
});
afterAll(() => actAsPhone(false));

const visit = (fragments: string[]) => {
  Object.assign(application, { VUVeruda: {} });
  for (const fragment of fragments) {
    location.hash = fragment;
    HistoryLog.record();
    HistoryLog.keep({ CurrentViewModel: { fragment } } as never);
  }
};

const REPORT = '#callreport/1/2';
const SURVEY = '#callreport/1/2/survey';

test.each([
  [[REPORT, SURVEY], SURVEY, REPORT],
  [[REPORT, SURVEY, '#travel?travelno=3'], '#travel?travelno=3', `${REPORT},${SURVEY}`],
  [[REPORT, SURVEY, REPORT], REPORT, undefined],
  [[REPORT, REPORT, '#home', '#login'], REPORT, undefined],
  [[REPORT, SURVEY, '#calendar'], undefined, undefined],
])('the way %j', (way, current, passed) => {
  visit(way);
  expect(AppStateModel.get('CurrentView')).toBe(current);
  expect(AppStateModel.get('EditViewHistory')).toBe(passed);
});

test('work comes back also when its very page was started again', async () => {
  location.hash = REPORT;
  AppStateModel.set('CurrentView', REPORT);
  const navigate = (fragment: string) => history.replaceState(null, '', fragment);
  Object.assign(application, { VUVeruda: { navigate } });
  const opened = new Promise(resolve => addEventListener('hashchange', resolve, { once: true }));
  HistoryLog.loadPreviousRoute();
  await opened;
  expect(location.hash).toBe(REPORT);
});

test('unsaved work waits until it has been offered, and that of the present run is none', () => {
  AppStateModel.set({ CurrentView: REPORT, AllowPreviousView: true });
  visit(['#logout', '#outdated']);
  expect(HistoryLog.hasPreviousRoute()).toBe(true);
  visit([SURVEY]);
  expect(HistoryLog.hasPreviousRoute()).toBe(false);
});
