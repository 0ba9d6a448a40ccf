import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import { type FailedResponse, failures } from '../lib/http';
import { openRecordStore, recordStore } from '../lib/record-store';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { application } from '../services/application';
import { MessageBox } from '../services/message-box';
import { AppModel } from './app';
import { SJAModel, type StoreJobAssignment } from './assignment';
import { CardActivationModel } from './card-activation';

const NUMBER = '4111222233334444';
const SUCCESS = {
  Status: 'Success',
  StatusReason: 'ok',
  Balance: 1234.5,
  ExpirationDate: '2027-05-04T00:00:00',
  CardHolderName: 'Ann',
};

let sent: { address: string; body?: string }[];
let answers: (object | number)[];
let waited: number[];
let retry: (() => void) | undefined;

/** Answers in order: an object with 200, a number as that status. */
async function answerNext(address: RequestInfo | URL, { body }: RequestInit = {}) {
  sent.push({ address: String(address).replace('https://host/', ''), body: body as string });
  if (String(address).includes('_new/')) return Response.json({});
  const answer = answers.shift() ?? {};
  return typeof answer === 'number'
    ? new Response('{}', { status: answer, statusText: 'Down' })
    : Response.json(answer);
}
const requests = () => sent.map(({ address }) => address).filter(address => !address.includes('_new/'));

const assignment = (data: object = {}) =>
  new SJAModel({
    PK: 7,
    StoreJobNo: 70,
    BeginDate: '2026-03-10T00:00:00',
    JobAllowsCardManagement: true,
    CardTransactions: [],
    ...data,
  });
const cardsWithNumber = () => {
  const cards = assignment().get('CardActivation');
  cards.setCurrentCardDigits(NUMBER);
  return cards;
};

beforeAll(() => loadLocalizedStrings('en'));

beforeEach(() => {
  sent = [];
  answers = [];
  waited = [];
  retry = undefined;
  Object.assign(connection, { baseUrl: 'https://host/', serviceRoot: 'https://host/', headers: () => ({}) });
  connection.isOnline = () => true;
  application.AppModel = AppModel;
  const authenticate = (repeat?: () => void) => {
    retry = repeat;
  };
  application.Authenticator = { authenticate } as typeof application.Authenticator;
  vi.spyOn(window, 'fetch').mockImplementation(answerNext);
  vi.spyOn(clock, 'now').mockReturnValue(new Date('2026-03-10T15:00:00'));
  vi.spyOn(clock, 'wait').mockImplementation(async ms => void waited.push(ms));
});
afterEach(() => vi.restoreAllMocks());

const ramp = (IncidentalExpensePerStoreJob: number) => ({
  EmployeeHasActiveRampAccount: true,
  JobInfo: { PK: 1, IncidentalExpensePerStoreJob },
});
const bought = (PurchaseDateTime: string) => ({ CardTransactions: [{ PK: 1, PurchaseDateTime }] });

test.each<[string, object, Partial<Record<'manage' | 'activate' | 'ramp', true>>]>([
  ['a job with cards', {}, { manage: true, activate: true }],
  ['a job without', { JobAllowsCardManagement: false }, {}],
  ['no day', { BeginDate: '' }, {}],
  ['a completed assignment', { Status: 'Completed' }, { manage: true }],
  ['a purchase of today', bought('2026-03-10T00:00:00'), { manage: true, activate: true }],
  ['a purchase of yesterday', bought('2026-03-09T23:59:59'), { manage: true }],
  ['purchases of a job that no longer allows any', { JobAllowsCardManagement: false, ...bought('') }, { manage: true }],
  ['a Ramp account with enough to spend', ramp(0.02), { ramp: true }],
  ['one with a cent', ramp(0.01), {}],
  ['one with purchases', { ...ramp(50), ...bought('') }, { manage: true }],
])('what is allowed: %s', (_, data, allowed) => {
  const cards = assignment(data).get('CardActivation');
  expect({
    manage: cards.cardManagementAllowed(),
    activate: cards.cardActivationAllowed(),
    ramp: cards.rampCardActivationAllowed(),
  }).toEqual({ manage: false, activate: false, ramp: false, ...allowed });
});

test('a number has 16 digits, whatever stands between them', () => {
  const cards = assignment().get('CardActivation');
  expect(cards.validateCardDigits(' 4111-2222 3333.4444 ')).toEqual({
    ValidateSucceeded: true,
    ValidationMessages: [],
    CardDigits: NUMBER,
  });
  const Message = 'Card ID must be a 16 digit number.';
  for (const typed of ['', NUMBER.slice(1), `${NUMBER}5`]) {
    expect(cards.validateCardDigits(typed)).toMatchObject({
      ValidateSucceeded: false,
      ValidationMessages: [{ IsError: true, IsWarning: false, type: 'CardActivation', Message }],
    });
  }
});

test('a new number is taken by the other card too, unless that one has a status', () => {
  const cards = cardsWithNumber();
  expect(cards.toJSON()).toMatchObject({ ProductCardDigits: NUMBER, SupplyCardDigits: NUMBER });
  expect(cards.get('SupplyCardDisplayDigits')).toBe('XXXX XXXX XXXX 4444');
  cards.set({ SupplyCardStatus: 'Failed', ProductCardStatus: 'Success', ProductCardBalance: 5 });
  cards.setCurrentCardDigits('5'.repeat(16));
  expect([cards.get('SupplyCardDigits'), cards.get('SupplyCardStatus')]).toEqual([NUMBER, 'Failed']);
  expect(cards.getCurrentCardInfo()).toMatchObject({ Digits: '5'.repeat(16), Status: null, HasBalance: false });
});

test('an activation asks every 2 s while the service is busy, and keeps to its card', async () => {
  const cards = cardsWithNumber();
  const busy = { Status: 'Processing' };
  answers = [busy, busy, busy, SUCCESS];
  const activation = cards.activateCurrentCard();
  expect(cards.getCurrentCardInfo()).toMatchObject({ Status: 'Processing', Loading: true });
  cards.set('CurrentCardType', 'Supply');
  await activation;
  const [activate, ...polls] = requests();
  expect([activate, polls]).toEqual(['cardmanagement/7/activate/', Array(3).fill('cardmanagement/7/getstatus/')]);
  expect(waited).toEqual([2000, 2000, 2000]);
  const bodies = sent.filter(({ address }) => address.startsWith('card')).map(({ body }) => JSON.parse(body ?? ''));
  expect(bodies).toEqual(Array(4).fill({ CardDigits: NUMBER, CardType: 'Product' }));
  expect(cards.get('SupplyCardStatus')).toBeNull();
  cards.set('CurrentCardType', 'Product');
  expect(cards.getCurrentCardInfo()).toMatchObject({
    Active: true,
    Loading: false,
    BalanceDollars: '$1,234',
    BalanceCents: '.50',
    ExpirationDate: '05/04/2027',
    CardHolderName: 'Ann',
  });
});

test('a request that fails while polling leaves no status; after a new login the activation starts again', async () => {
  const box = vi.spyOn(MessageBox, 'tell').mockResolvedValue(undefined as never);
  const cards = cardsWithNumber();
  answers = [{ Status: 'Processing' }, 500];
  await cards.activateCurrentCard();
  expect(cards.getCurrentCardInfo()).toMatchObject({ Status: null, StatusReason: null, Loading: false });
  expect(box).toHaveBeenCalledOnce();

  answers = [401, SUCCESS];
  const activation = cards.activateCurrentCard();
  await vi.waitFor(() => expect(retry).toBeDefined());
  retry?.();
  await activation;
  expect(cards.get('ProductCardStatus')).toBe('Success');
  expect(box).toHaveBeenCalledOnce();
});

test('an answer about a number that the user has replaced says nothing of the new one', async () => {
  const cards = cardsWithNumber();
  answers = [{ Status: 'Processing' }, SUCCESS];
  const activation = cards.activateCurrentCard();
  cards.setCurrentCardDigits('5'.repeat(16));
  await activation;
  expect(cards.getCurrentCardInfo()).toMatchObject({ Status: null, Active: false, HasBalance: false });
});

test('fetched purchases join, missing ones leave, held ones keep their receipts or get those added elsewhere', async () => {
  const deleted = { PK: 4, OriginalReceiptPhotoNo: 8 };
  const sja = assignment({
    CardTransactions: [{ PK: 1, ReceiptPhotoFilePath: 'file://a' }, { PK: 2 }, deleted, { PK: 5 }],
  });
  const told = vi.fn();
  sja.on('change', told);
  const list = () => sja.get('CardTransactions').models.map(({ attributes }) => attributes);
  const added = { PK: 5, ReceiptPhotoNo: 9 };
  const CardTransactions = [{ PK: 1, ReceiptPhotoNo: 7 }, { PK: 3 }, { PK: 4, ReceiptPhotoNo: 8 }, added];
  answers = [{ CardTransactions }, { CardTransactions: [] }];
  expect(await sja.get('CardActivation').fetchCardTransactions({ restrict: true })).toBe(true);
  expect(list()).toEqual([{ PK: 1, ReceiptPhotoFilePath: 'file://a' }, { PK: 3 }, deleted, added]);
  expect(told).not.toHaveBeenCalled();
  await sja.get('CardActivation').fetchCardTransactions();
  expect([list(), told.mock.calls.length]).toEqual([[], 4]);
});

test('an assignment without a list gets one, and keeps its cards', async () => {
  const sja = assignment({ CardTransactions: null });
  const cards = sja.get('CardActivation');
  answers = [{ CardTransactions: [{ PK: 3 }] }];
  await cards.fetchCardTransactions();
  expect([sja.get('CardTransactions').length, sja.get('CardActivation')]).toEqual([1, cards]);
});

test('a refresh stores the status with the purchases, also when a login comes between', async () => {
  const cards = cardsWithNumber();
  answers = [SUCCESS, 401, { CardTransactions: [{ PK: 3 }] }];
  const refresh = cards.refreshCurrentCard();
  await vi.waitFor(() => expect(retry).toBeDefined());
  expect(cards.getCurrentCardInfo().Status).toBeNull();
  retry?.();
  expect(await refresh).toBe(true);
  expect(cards.getCurrentCardInfo()).toMatchObject({ Status: 'Success', Loading: false });
});

test('a Ramp card tells its outcome, and a retry waits 2 s', async () => {
  const cards = assignment(ramp(50)).get('CardActivation');
  answers = [{ SaveSucceeded: false, ErrorMessage: 'No' }, { SaveSucceeded: true, CardDisplayName: 'Ramp 1' }, 500];
  const state = () => [cards.get('RampCardStatus'), cards.get('RampCardErrorMessage')];
  await cards.activateRampCard();
  expect(state()).toEqual(['Failed', 'No']);
  const again = cards.retryActivateRampCard();
  expect(state()).toEqual(['Processing', null]);
  await again;
  expect([...state(), cards.get('RampCardDisplayName'), waited]).toEqual(['Active', null, 'Ramp 1', [2000]]);
  await cards.activateRampCard();
  expect(state()).toEqual(['Failed', 'Communication Error: 500 - Down']);
  expect(requests()[0]).toBe('cardmanagement/ramp/7/activate/');
});

test('a Ramp card that is refused does not lead away from the work that has asked for it', async () => {
  const cards = assignment(ramp(50)).get('CardActivation');
  const announced = new Promise<FailedResponse>(resolve => void failures.once('failed', resolve));
  answers = [403];
  await cards.activateRampCard();
  expect((await announced).forbiddenResponseHandled).toBe(true);
  expect(cards.get('RampCardStatus')).toBe('Failed');
});

test('data of an earlier run shows no request under way; a copy of a living record does', () => {
  const pending = {
    ProductCardStatus: 'Processing',
    ProductCardLoading: true,
    SupplyCardStatus: 'Success',
    RampCardStatus: 'Processing',
    Colour: 'red',
  };
  expect(assignment({ CardActivation: pending }).get('CardActivation').toJSON()).toMatchObject({
    ProductCardStatus: null,
    ProductCardLoading: false,
    SupplyCardStatus: 'Success',
    RampCardStatus: 'Failed',
    RampCardErrorMessage: 'Ramp card activation status could not be determined. Please try again.',
    Colour: 'red',
  });
  expect(new CardActivationModel(pending as object).clone().get('ProductCardStatus')).toBe('Processing');
});

test('the full number is stored nowhere in the clear and told to the card service alone', async () => {
  openRecordStore({ version: 1, stores: ['AppState'], secrets: ['ProductCardDigits', 'SupplyCardDigits'] });
  const cards = cardsWithNumber();
  const { sjaModel } = cards;
  const nested = {
    ParentCallReport: { Assignments: [{ OriginalSJA: sjaModel.toJSON() as Partial<StoreJobAssignment> }] },
  };
  await recordStore.put('AppState', nested, 'current');
  const { openDB } = await import('idb');
  const raw = await (await openDB('records')).get('AppState', 'current');
  const found = raw.ParentCallReport.Assignments[0].OriginalSJA.CardActivation;
  expect(found.ProductCardDisplayDigits).toBe('XXXX XXXX XXXX 4444');
  expect(JSON.stringify(raw)).not.toContain(NUMBER);
  expect(await recordStore.get('AppState', 'current')).toMatchObject({
    ParentCallReport: { Assignments: [{ OriginalSJA: { CardActivation: { ProductCardDigits: NUMBER } } }] },
  });

  vi.spyOn(MessageBox, 'tell').mockResolvedValue(undefined as never);
  answers = [{ ...SUCCESS, StatusReason: `Card${NUMBER} is in use` }, 500];
  await cards.activateCurrentCard();
  expect(cards.get('ProductCardStatusReason')).toBe('CardXXXX4444 is in use');
  await cards.activateCurrentCard();
  await vi.waitFor(() => expect(sent.filter(({ address }) => address.includes('_new/')).length).toBeGreaterThan(1));
  const others = sent.filter(({ address }) => !address.startsWith('cardmanagement/'));
  expect(JSON.stringify([others, localStorage])).not.toContain(NUMBER);
});
