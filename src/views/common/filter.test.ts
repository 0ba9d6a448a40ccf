import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { withQuery } from '../../lib/address';
import { connection } from '../../lib/connection';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { popups } from '../../services/screen';
import { callAddress, callService } from '../../services/web-service';
import { FilterView, type FilterViewOptions } from './filter';

vi.mock('../../services/web-service', { spy: true });
const callback = vi.fn();

beforeAll(async () => {
  await loadLocalizedStrings('en-US');
  connection.baseUrl = '/';
});
afterEach(() => {
  popups.open?.finish();
  vi.resetAllMocks();
});

const open = (options: Partial<FilterViewOptions>) =>
  new FilterView({ id: 'pupFilter', dataPlaceHolder: 'Find', callback, ...options }).show();
const entries = () => [...(popups.open?.el.querySelectorAll<HTMLElement>('.row') ?? [])];
const texts = () => entries().map(({ textContent }) => textContent);

function type(text: string) {
  const field = popups.open?.el.querySelector('input') as HTMLInputElement;
  field.value = text;
  field.dispatchEvent(new Event('input'));
}

test('records at hand are listed at once, and narrowed by what is typed', () => {
  const dataItems = ['Reset', 'Settle', 'Stock'].map((Name, index) => ({ Name, SkillNo: String(index) }));
  open({ dataItems, idField: 'SkillNo', textField: 'Name' });
  expect(texts()).toEqual(['Reset', 'Settle', 'Stock']);
  type('SET');
  expect(texts()).toEqual(['Reset', 'Settle']);
  entries()[1].click();
  expect([callback.mock.calls, popups.open]).toEqual([[['Settle', 1]], undefined]);
});

test('an address is asked from the third letter on', async () => {
  vi.mocked(callAddress).mockResolvedValue({ Collection: [{ PK: 'x1', Label: 'Main Street' }] });
  open({ url: 'svc/district/?filter=', queryString: 'TeamNo=5&RegionNo=7' });
  type('ma');
  type('main st');
  await vi.waitFor(() => expect(texts()).toEqual(['Main Street']));
  expect(vi.mocked(callAddress).mock.calls).toEqual([['GET', '/svc/district/?filter=main%20st&TeamNo=5&RegionNo=7']]);
  entries()[0].click();
  expect(callback.mock.calls).toEqual([['Main Street', 'x1']]);
});

test('a paged list is asked for its first rows', async () => {
  vi.mocked(callService).mockResolvedValue({ Records: [] });
  open({ namespace: 'store' });
  type('har');
  const [[, address, options]] = vi.mocked(callService).mock.calls;
  expect(withQuery(address, options?.query)).toBe(
    'pageddata/store/?rowStart=1&rowEnd=41&pkField=PK&labelField=Label&filter=har',
  );
});
