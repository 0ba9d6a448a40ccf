import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { OpportunityModel } from '../../models/opportunity';
import { TimeCollection, toTimeRecord } from '../../models/time-collection';
import { UserModel } from '../../models/user';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { openAvailability } from './availability';
import { navigate, openText, setUp, turn } from './testing';
import { ContextMenuTimeList, type ContextMenuTimeListOptions, type ListedTime, SelectTimeList } from './time-list';

vi.mock('../../services/web-service', { spy: true });
vi.mock('./availability', () => ({ openAvailability: vi.fn() }));
const answer = vi.mocked(callService);

beforeAll(setUp);
beforeEach(() => navigate.mockReset());
afterEach(() => {
  popups.open?.finish();
  answer.mockReset();
});

const work = {
  Type: 'Assignment',
  PK: 7,
  StoreJobNo: 12,
  EmployeeNo: 42,
  BitmapName: 'IconCallReportScheduled',
  StoreLongName: 'Harbor',
};
const travel = { Type: 'Travel', PK: 8, ParentTimeNo: null, BitmapName: 'IconTravel' };
const offered = { ...work, ProvisionalStatus: 'Offer Outstanding', AllowAcceptDecline: true };

function listOf(data: object, options: ContextMenuTimeListOptions = {}) {
  const list = new ContextMenuTimeList(options);
  const { Type } = data as { Type: string };
  const record = Type === 'Opportunity' ? new OpportunityModel(data) : toTimeRecord(data);
  list.setCollection(new TimeCollection([record as never]));
  document.body.append(list.render().el);
  return list;
}
const tapIcon = (list: ContextMenuTimeList) => list.el.querySelector<HTMLElement>('.tccIcon')?.click();
const tapText = (list: ContextMenuTimeList) => list.el.querySelector<HTMLElement>('.tccContent')?.click();

test('a list draws itself when it is told to, and when its present records are replaced', () => {
  const [first, second] = [new TimeCollection([work as never]), new TimeCollection([work, travel] as never)];
  const list = new ContextMenuTimeList();
  const count = () => list.el.children.length;
  list.setCollection(first);
  expect(count()).toBe(0);
  list.render();
  list.setCollection(second);
  expect(count()).toBe(1);
  list.render();
  first.reset([]);
  expect(count()).toBe(2);
  second.reset([work as never]);
  expect(count()).toBe(1);
  list.clear();
  expect([count(), list.timeListItemViews]).toEqual([0, []]);
});

const task = {
  HasIncrementalTasks: false,
  IsIncrementalTask: true,
  ParentStoreJobNo: 3,
  ParentStoreJobAssignmentNo: 4,
};

test.each<[string, object, unknown, string | undefined]>([
  ['an assignment', work, undefined, '#callreport/12/7'],
  ['an incremental task', { ...work, IsIncrementalTask: true }, task, '#callreport/3/4'],
  ['a task that stands alone', { ...work, IsIncrementalTask: true }, { ...task, IsIncrementalTask: false }, undefined],
  ['an offered assignment', offered, { Opportunity: { OpportunityNo: 9 } }, '#opportunity/9'],
  ['one that may not be answered', { ...offered, AllowAcceptDecline: false }, undefined, undefined],
  ['a travel', travel, undefined, '#travel?travelno=8&assignmentid=0'],
  [
    'a time off',
    { Type: 'TimeOff', BlackOut: { PK: 5 }, BitmapName: 'IconTimeOff' },
    undefined,
    '#timeoff/5/1900-01-01',
  ],
  ['an admin time', { Type: 'Time', ParentTimeNo: 7, BitmapName: 'IconTime' }, undefined, '#admintime/7'],
  [
    'an offer',
    { Type: 'Opportunity', OpportunityNo: 9, Assignment: work, BitmapName: 'IconCallReport' },
    undefined,
    '#opportunity/9',
  ],
])('the picture of %s leads to its page', async (_case, data, reply, fragment) => {
  answer.mockResolvedValueOnce(reply);
  tapIcon(listOf(data));
  await vi.waitFor(() => expect(answer).toHaveBeenCalledTimes(reply ? 1 : 0));
  await turn();
  expect(navigate.mock.lastCall?.[0]).toBe(fragment);
});

test('a list may keep its pictures still, but its menus open', async () => {
  const list = listOf(work, { AllowIconClick: false, config: { AllowEdit: false } });
  tapIcon(list);
  expect(navigate).not.toHaveBeenCalled();
  tapText(list);
  await vi.waitFor(() => expect(openText()).toMatch(/Harbor.*Get Directions/));
  expect(openText()).not.toContain('Call Report');
});

test('time off without the right to it answers no tap', async () => {
  const Permissions = UserModel.get('Permissions');
  UserModel.set('Permissions', {}, { silent: true });
  const list = listOf({ Type: 'TimeOff', BlackOut: { PK: 5 }, BitmapName: 'IconTimeOff' });
  tapIcon(list);
  tapText(list);
  await turn();
  UserModel.set('Permissions', Permissions, { silent: true });
  expect([navigate.mock.calls, popups.open]).toEqual([[], undefined]);
});

test.each([
  [42, 17, 42],
  [null, 17, 17],
  [null, undefined, undefined],
])('unavailability of %s in the list of %s leads to the availability of %s', async (EmployeeNo, listed, expected) => {
  tapText(listOf({ Type: 'Unavailability', EmployeeNo, BitmapName: 'IconUnavailability' }, { EmployeeNo: listed }));
  await turn();
  expect(vi.mocked(openAvailability).mock.lastCall).toEqual([expected]);
});

test.each([
  [true, true],
  [false, false],
])('the web service answers %s: the menu offers the call report: %s', async (isAllowed, isOffered) => {
  answer.mockResolvedValueOnce(isAllowed);
  tapText(listOf(work, { SecurityCheckAssignments: true }));
  await vi.waitFor(() => expect(openText()).toContain('Get Directions'));
  expect(openText().includes('Call Report')).toBe(isOffered);
});

test('an answer for a page that was left meanwhile leads nowhere', async () => {
  const replies = [true, task];
  answer.mockImplementation(async () => {
    history.replaceState(null, '', `#elsewhere${replies.length}`);
    return replies.shift();
  });
  tapText(listOf(work, { SecurityCheckAssignments: true }));
  await turn();
  tapIcon(listOf({ ...work, IsIncrementalTask: true }));
  await turn();
  expect([replies, popups.open, navigate.mock.calls]).toEqual([[], undefined, []]);
});

test('the end of a selection is no tap', async () => {
  const list = listOf(work);
  const text = list.el.querySelector('.tccContent') as HTMLElement;
  getSelection()?.selectAllChildren(text);
  text.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }));
  await turn();
  expect(popups.open).toBeUndefined();
  getSelection()?.removeAllRanges();
});

test('every card is ticked unless its record says no, and the records keep the choice', () => {
  const records = new TimeCollection([work, { ...work, PK: 9, selected: false }] as never);
  const list = new SelectTimeList(records);
  document.body.append(list.render().el);
  const boxes = list.el.querySelectorAll('input');
  const selected = () =>
    [...records].map(record => (record as ListedTime & { get(name: string): unknown }).get('selected'));
  expect([...boxes].map(({ checked }) => checked)).toEqual([true, false]);
  expect(selected()).toEqual([true, false]);
  boxes[0].click();
  boxes[1].click();
  expect(selected()).toEqual([false, true]);
});
