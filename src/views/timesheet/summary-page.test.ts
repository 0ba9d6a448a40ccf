import { beforeEach, expect, test, vi } from 'vitest';
import { AppModel } from '../../models/app';
import { pages } from '../../services/screen';
import { navigate, turn } from '../calendar/testing';
import { answer, answerLater, prepare, sentTo } from '../scheduling/testing';
import { getLoadData, TimesheetSummaryView } from './summary-page';
import { timesheetWeek } from './testing';

vi.mock('../../services/web-service');

let page: TimesheetSummaryView;
const weeksAsked = () => sentTo('gettimesheetsummarydata/').map(({ body }) => body.startdate);
const navButton = (index: number) => page.el.querySelectorAll<HTMLElement>('.week-nav button')[index];
const total = () => page.el.querySelector('.sum td')?.textContent;

async function open(calendarDisplayDate: string, First_Day_Of_Week: string) {
  AppModel.set({ calendarDisplayDate, Features: { First_Day_Of_Week } });
  const timesheetsummary = await getLoadData();
  if (!timesheetsummary) throw new Error('not loaded');
  page = new TimesheetSummaryView({ timesheetsummary });
  pages.changePage(page);
  await turn();
}

beforeEach(async () => {
  await prepare();
  AppModel.set({ ShortDatePattern: 'M/d/yyyy', LongDatePattern: 'dddd, MMMM d, yyyy' });
  answer('gettimesheetsummarydata/', timesheetWeek('2024-05-06', { OtherPay: 3 }));
});

test.each([
  ['2024-05-12', '2', ['2024-05-13', '2024-05-06'], '5/12/2024 Week Ending'],
  ['2024-05-08', '1', ['2024-05-05', '2024-05-05'], '5/11/2024 Week Ending'],
])('%s opens its week, which begins on weekday %s', async (date, firstWeekday, asked, title) => {
  await open(date, firstWeekday);
  expect([weeksAsked(), navButton(1).textContent?.trim()]).toEqual([asked, title]);
});

test('only the week that was asked for last is shown; a day leads to the calendar', async () => {
  await open('2024-05-08', '2');
  const sendLate = answerLater('gettimesheetsummarydata/', timesheetWeek('2024-05-13', { TotalDuration: 90 }));
  navButton(0).click();
  navButton(2).click();
  navButton(2).click();
  await turn();
  sendLate(timesheetWeek('2024-04-29', { TotalDuration: 30 }));
  await turn();
  expect([weeksAsked().slice(-3), total()]).toEqual([['2024-04-29', '2024-05-06', '2024-05-13'], '1:30']);

  const day = [...page.el.querySelectorAll('button')].find(each => each.textContent === 'Tuesday, May 14, 2024');
  day?.click();
  expect(AppModel.attributes).toMatchObject({ SelectedTab: 'Schedule', calendarDisplayDate: '2024-05-14' });
  expect(navigate).toHaveBeenCalledWith('#calendar', { trigger: true, replace: true });
});
