import dayjs from 'dayjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import { OpportunityModel } from '../../models/opportunity';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages, popups } from '../../services/screen';
import { navigate, openText, turn, updated } from '../calendar/testing';
import { leaveFor } from '../common/testing';
import { OpportunityView, openOffer } from './opportunity';
import { declineOpportunity } from './opportunity-decline-reason';
import { warningText } from './opportunity-pay';
import { answer, choose, explain, prepare, pressAll, SAVED, sentTo, WARNED } from './testing';

vi.mock('../../services/web-service', { spy: true });

const NINE = '2026-05-04T09:00:00';
const TEN = '2026-05-04T10:00:00';

beforeEach(async () => {
  await prepare();
  AppModel.set({ TimeInterval: 15 }, { silent: true });
  answer('opportunity/9', { ...SAVED, NoLongerAvailable: false });
});

interface OfferParts {
  assignment?: object;
  mode?: string;
}

const offer = ({ assignment, mode = 'RepWhoWhen' }: OfferParts = {}, own: object = {}) =>
  new OpportunityModel({
    OpportunityNo: 9,
    Type: 'Opportunity',
    Response: '',
    Assignment: {
      ...{ PK: 7, StoreJobNo: 12, JobNo: 5, TeamNo: 3, BeginDate: NINE, BeginTime: NINE, Duration: 90 },
      JobInfo: { PK: 5, SchedulingMode: mode, JobDescription: 'Reset' },
      ...assignment,
    },
    ...own,
  });

function open(parts?: OfferParts, BeginDateTime = '') {
  const page = new OpportunityView({ model: offer(parts), BeginDateTime });
  application.VUVeruda.openWork = openOffer(page.model);
  pages.changePage(page);
  return page;
}

const answers = () => sentTo('opportunity/9').map(({ body }) => body);
const accept = (page: OpportunityView) => page.el.querySelector('.actions .main') as HTMLButtonElement;

test('an offer is accepted once, also with warnings, at the time that was chosen', async () => {
  answer('opportunity/9', WARNED, { ...WARNED, SaveSucceeded: true, NoLongerAvailable: false });
  const page = open();
  page.assignment.set('BeginTime', TEN);
  accept(page).click();
  accept(page).click();
  await pressAll('OK');
  await vi.waitFor(() => expect(navigate).toHaveBeenCalledWith('#calendar', { trigger: true, replace: true }));
  accept(page).click();
  await turn();
  expect(answers()).toMatchObject([
    { Response: 'A', IgnoreWarnings: false, Assignment: { BeginTime: TEN, Status: 'Scheduled' } },
    { Response: 'A', IgnoreWarnings: true, Assignment: { BeginTime: TEN, Status: 'Scheduled' } },
  ]);
  expect(dayjs((answers()[0].Assignment as { EndTime: string }).EndTime).format('HH:mm')).toBe('11:30');
  expect([answers().length, leaveFor('calendar')]).toEqual([2, true]);
});

test('after a failure the offer is open as before, with the chosen time', async () => {
  answer('opportunity/9', () => Promise.reject(new FailedResponse(500, 'Broken')), SAVED);
  const page = open();
  page.assignment.set('BeginTime', TEN);
  accept(page).click();
  await vi.waitFor(() => expect(openText()).toContain('localValidationPassed'));
  await pressAll('OK');
  expect([page.model.get('Response'), navigate.mock.calls, leaveFor('calendar')]).toEqual(['', [], false]);
  await pressAll('Cancel');
  accept(page).click();
  await vi.waitFor(() => expect(navigate).toHaveBeenCalled());
  expect(answers()).toMatchObject([{ Assignment: { BeginTime: TEN } }, { Assignment: { BeginTime: TEN } }]);
});

test.each([
  ['RepWho', {}, ['Total Duration'], 'sent'],
  ['RepWho', { BeginDate: NINE, BeginTime: NINE }, ['Date:', 'Begin Time:', 'Total Duration'], 'sent'],
  ['MgrWhen_RepWho', { BeginDate: NINE, BeginTime: '2026-05-04T09:07:00' }, ['Date:', 'Begin Time:'], 'sent'],
  ['MgrWhen_RepWho', {}, ['Total Duration'], 'You must provide the Assignment Date.'],
  ['RepWhoWhen', {}, ['Date:', 'Begin Time:', 'Total Duration'], 'You must provide the Assignment Date.'],
  ['RepWhoWhen', { BeginDate: NINE, BeginTime: '2026-05-04T09:07:00' }, ['Date:', 'Begin Time:'], 'divisible by 15'],
])('an offer for %s with %o shows %o and is then %s', async (mode, times, labels, outcome) => {
  const page = open({ mode, assignment: { BeginDate: '', BeginTime: '', EndTime: '', ...times } });
  const shown = page.picker.el.textContent;
  expect(['Date:', 'Begin Time:'].filter(label => shown.includes(label))).toEqual(
    labels.filter(label => label !== 'Total Duration'),
  );
  accept(page).click();
  if (outcome !== 'sent') {
    await vi.waitFor(() => expect(openText()).toContain(outcome));
    await pressAll('OK');
  }
  await turn();
  expect(answers().length).toBe(outcome === 'sent' ? 1 : 0);
});

test('a proposed time is no edit, a chosen one is not dropped unasked', async () => {
  const page = open({ assignment: { BeginDate: '', BeginTime: '' } }, NINE);
  expect([page.assignment.get('BeginTime'), application.VUVeruda.openWork?.isUnsaved()]).toEqual([NINE, false]);
  page.assignment.set('BeginTime', '');
  expect([leaveFor('callreport/12/7/0/docs'), leaveFor('calendar')]).toEqual([true, false]);
  await vi.waitFor(() => expect(openText()).toContain('changes to the Opportunity have not been saved'));
  await pressAll('Discard Changes');
  expect([vi.mocked(application.VUVeruda.back).mock.calls.length, leaveFor('calendar')]).toEqual([1, true]);
});

test('an offer that somebody else has taken is told as such, also as a refusal', async () => {
  answer('opportunity/9', { SaveSucceeded: false, ValidationMessages: [], NoLongerAvailable: true });
  accept(open()).click();
  await vi.waitFor(() => expect(openText()).toContain('problem Accepting'));
  await pressAll('OK');
  expect(navigate).toHaveBeenCalledWith('#calendar', { trigger: true, replace: true });
});

test('work that the firm has stopped can only be declined', async () => {
  const page = open({ assignment: { IsBlue: true } });
  expect(accept(page).disabled).toBe(true);
  answer('opportunity/9', { ...SAVED, NoLongerAvailable: true });
  page.declineOpportunity();
  await pressAll('OK');
  expect(openText()).toContain('problem Declining');
  expect(navigate).not.toHaveBeenCalled();
  await pressAll('OK');
  expect([navigate.mock.calls.length, updated.mock.calls.length]).toEqual([1, 0]);
  expect(answers()).toMatchObject([{ Response: 'D' }]);
});

test('planned work is declined with a reason, which outlasts a failure', async () => {
  const counted = vi.fn();
  EventDispatcher.on('refreshOpportunitiesCount', counted);
  answer('statusreasons', {
    Collection: [
      { PK: 401, Description: 'Store closed' },
      { PK: 406, Description: 'Other', ProvisionalOffer: true, RequiresExplanation: true },
    ],
  });
  const stored = { SaveSucceeded: true, ValidationMessages: [{ IsError: true, Message: 'Too late' }] };
  answer('opportunity/9', () => Promise.reject(new FailedResponse(500, 'Broken')), stored);
  declineOpportunity({ model: offer({ assignment: { ProvisionalStatus: 'Offer Outstanding' } }) });
  await vi.waitFor(() => expect(openText()).toContain('Why do you need to Decline'));
  expect(openText()).not.toContain('Store closed');
  choose(406);
  explain('Away');
  await pressAll('OK');
  await vi.waitFor(() => expect(openText()).toContain('saveDeclineRequest'));
  await pressAll('OK', 'OK');
  await vi.waitFor(() => expect(popups.open).toBeUndefined());
  const declined = { Response: 'D', StatusReasonNo: '406', StatusReason: 'Away' };
  expect(answers()).toMatchObject([declined, declined]);
  expect([updated.mock.calls.length, counted.mock.calls.length]).toEqual([1, 1]);
});

test.each([
  ['Amount per Store Job', { EmpCompRate: null }, 'Project Pay rate of unknown.'],
  ['Amount per Store Job', { EmpCompRate: 1234.5 }, 'Project Pay rate of $1,234.50.'],
  ['Amount per Hour', { EmpCompRate: 18 }, 'this In-Store work is $18.00 per hour'],
  ['Amount per Hour Rate 2', { DisplayPay: '$20' }, 'this In-Store work is at $20 and'],
  ['Amount per Hour Rate 2', { DisplayPay: '1' }, 'this In-Store work is at  and'],
  ['Piece Pay', {}, 'paid at a Piece Rate'],
  ['Favour', {}, ''],
])('pay by "%s" with %o reads "%s"', (EmpCompRateBasis, own, text) => {
  const shown = warningText(offer({ assignment: { Activity: ' In-Store ' } }, { EmpCompRateBasis, ...own }));
  expect(text ? shown.includes(text) : shown === '').toBe(true);
});
