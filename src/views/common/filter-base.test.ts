import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { withQuery } from '../../lib/address';
import { clock } from '../../lib/clock';
import { FailedResponse } from '../../lib/http';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { EmployeeFilterView } from './filter-employee';
import { StoreFilterView } from './filter-store';
import '../../styles/layout.css';
import { hiddenLetters } from './letter-index';

vi.mock('../../services/web-service', { spy: true });
const answer = vi.mocked(callService);
const callback = vi.fn();

const ALL = 700;
/** Twenty-six names a letter, and a bit. */
const row = (RowNum: number) => ({
  RowNum,
  PK: RowNum + 1000,
  Label: `${String.fromCharCode(65 + Math.floor((RowNum - 1) / 27))}name ${RowNum}`,
  EmployeeID: `E${RowNum}`,
  IsThirdParty: false,
});
const rows = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => row(first + index));
const page = (first: number, last: number) => ({ RecordCount: ALL, Records: rows(first, last) });

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => {
  vi.spyOn(clock, 'wait').mockResolvedValue(); // what is typed in one go is still a burst
  answer.mockImplementation(async (_method, path, { query = {} } = {}) =>
    path.includes('char/') ? page(500, 619) : page(Number(query.rowStart), Number(query.rowEnd)),
  );
});
afterEach(() => {
  popups.open?.finish();
  answer.mockReset();
  callback.mockReset();
});

const sent = () => answer.mock.calls.map(([, path, options]) => withQuery(path, options?.query));
const ranges = () => answer.mock.calls.map(([, , options]) => [options?.query?.rowStart, options?.query?.rowEnd]);
const part = <E extends HTMLElement>(selector: string) => popups.open?.el.querySelector(selector) as E;
const shownRows = () =>
  [...part('.results').querySelectorAll('.row')].map(({ textContent }) => Number(textContent.match(/\d+/)));
const button = (label: string) =>
  [...(popups.open?.el.querySelectorAll('button') ?? [])].find(
    ({ textContent }) => textContent === label,
  ) as HTMLButtonElement;

async function open(options: { multiColumn?: { name: string; description: string }[]; isStore?: boolean } = {}) {
  const { isStore, ...others } = options;
  const common = { id: 'pupFilter', dataPlaceHolder: 'Find', allowInactiveOptions: true, callback, ...others };
  const picker = isStore
    ? new StoreFilterView({ ...common, namespace: 'store' })
    : new EmployeeFilterView({ ...common, namespace: 'employee' });
  picker.show();
  await vi.waitFor(() => expect(popups.open).toBe(picker));
}

function type(text: string) {
  const field = part<HTMLInputElement>('.search input');
  field.value = text;
  field.dispatchEvent(new Event('input'));
}

function touch(letter: string) {
  const target = [...part('.letters').children].find(({ textContent }) => textContent === letter) as HTMLElement;
  const { left, top } = target.getBoundingClientRect();
  const place = { clientX: left + 5, clientY: top + 5, buttons: 1, bubbles: true };
  target.dispatchEvent(new PointerEvent('pointerdown', place));
  for (const fading of part('.bubble').getAnimations()) fading.finish();
}

async function scrollTo(place: 'top' | 'end') {
  const list = part('.results');
  const count = answer.mock.calls.length;
  list.scrollTop = place === 'top' ? 0 : list.scrollHeight;
  await vi.waitFor(() => expect(answer.mock.calls.length).toBe(count + 1));
  await vi.waitFor(() => expect(part('.found').getAttribute('aria-busy')).toBe('false'));
}

const BASE = 'rowStart=1&rowEnd=120&pkField=PK&labelField=Label';

test('each picker asks for what it may show', async () => {
  const multiColumn = [{ name: 'City', description: 'City' }];
  await open({ multiColumn });
  const [users, reps] = popups.open?.el.querySelectorAll<HTMLInputElement>('.inactive input') ?? [];
  reps.click();
  users.click();
  popups.open?.finish();
  await open({ multiColumn, isStore: true });
  type('an & co');
  await vi.waitFor(() => expect(answer).toHaveBeenCalledTimes(5));
  expect(sent()).toEqual([
    `pageddata/employee/?${BASE}&ActiveUser=1&ActiveEmployee=1`,
    `pageddata/employee/?${BASE}&ActiveUser=1`,
    `pageddata/employee/?${BASE}`,
    `pageddata/store/?${BASE}&multiColumn=true&filterAllowedToSee=true`,
    `pageddata/store/?${BASE}&filter=an%20%26%20co&multiColumn=true&filterAllowedToSee=true`,
  ]);
});

test('the list grows at its end, and after a letter at its beginning too', async () => {
  await open();
  await scrollTo('end');
  expect(shownRows()).toEqual(rows(1, 241).map(({ RowNum }) => RowNum));
  touch('T');
  await vi.waitFor(() => expect(shownRows()[0]).toBe(500));
  const list = part('.results');
  const topRow = [...list.querySelectorAll<HTMLElement>('.row')].find(({ offsetTop }) => offsetTop >= list.scrollTop);
  expect(topRow?.textContent).toContain('Tname 514');
  await scrollTo('end');
  await scrollTo('top');
  expect(shownRows()).toEqual(rows(379, 700).map(({ RowNum }) => RowNum));
  expect(list.querySelectorAll<HTMLElement>('.row')[121].offsetTop - list.scrollTop).toBe(20);
  popups.open?.finish();
  list.dispatchEvent(new Event('scroll')); // a browser tells the last one late
  expect(ranges()).toEqual([
    [1, 120],
    [121, 241],
    [undefined, undefined],
    [620, 700],
    [379, 499],
  ]);
});

test('one search follows a burst of typing, and late replies are dropped', async () => {
  await open();
  let answerLate = (_reply: unknown) => {};
  answer.mockReturnValueOnce(
    new Promise(resolve => {
      answerLate = resolve;
    }),
  );
  type('a');
  type('an');
  await vi.waitFor(() => expect(answer).toHaveBeenCalledTimes(2));
  answer.mockResolvedValueOnce({ RecordCount: 1, Records: [row(7)] });
  type('ann');
  await vi.waitFor(() => expect(shownRows()).toEqual([7]));
  answerLate(page(1, 120));
  await new Promise(resolve => setTimeout(resolve));
  expect(shownRows()).toEqual([7]);
  expect(answer.mock.calls.map(([, , options]) => options?.query?.filter)).toEqual([undefined, 'an', 'ann']);
});

test('OK hands over the row that was tapped last; a new list needs a new choice', async () => {
  await open();
  const tap = (index: number) => part('.results').querySelectorAll<HTMLElement>('.row')[index].click();
  tap(1);
  expect(button('OK').disabled).toBe(false);
  type('x');
  await vi.waitFor(() => expect(button('OK').disabled).toBe(true));
  tap(1);
  tap(2);
  expect(popups.open?.el.querySelectorAll('[aria-pressed="true"]').length).toBe(1);
  button('OK').click();
  expect([callback.mock.calls, popups.open]).toEqual([[['Aname 3', 1003, 'E3', false]], undefined]);
});

test('a row that is tapped while a search is on its way is not taken from the new list', async () => {
  await open();
  let reply = (_reply: unknown) => {};
  answer.mockReturnValueOnce(
    new Promise(resolve => {
      reply = resolve;
    }),
  );
  type('x');
  await vi.waitFor(() => expect(answer).toHaveBeenCalledTimes(2));
  part('.results .row').click();
  expect(button('OK').disabled).toBe(false);
  reply({ RecordCount: 1, Records: [row(7)] });
  await vi.waitFor(() => expect(shownRows()).toEqual([7]));
  expect(button('OK').disabled).toBe(true);
});

test('a picker without its first page tells why, and does not open', async () => {
  answer.mockRejectedValueOnce(new FailedResponse(500, 'Oops'));
  const picker = new EmployeeFilterView({ id: 'pupFilter', namespace: 'employee', dataPlaceHolder: 'Find', callback });
  picker.show();
  await vi.waitFor(() => expect(popups.open?.el.textContent).toContain('Filter Employee'));
  button('OK').click();
  await picker.finished;
  expect(popups.open).toBeUndefined();
});

test('letters without room are left out evenly', () => {
  const letters = '#ABCDEFGHIJKLMNOPQRSTUVWXYZ';
  expect(hiddenLetters(27, 5).map(place => letters[place])).toEqual(['B', 'G', 'L', 'R', 'W']);
});
