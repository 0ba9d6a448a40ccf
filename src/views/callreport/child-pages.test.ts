import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AppStateModel } from '../../models/appstate';
import { control, navigate, open, prepare, reset } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);
afterEach(() => history.replaceState(null, '', location.pathname));

const assembly = (AssemblyItems: object[]) => ({ JobInfo: { SystemActivityID: 'Assembly' }, AssemblyItems });

test('without items the user adds some first, with the work order one step behind', async () => {
  history.replaceState(null, '', '#callreport/12/7');
  navigate.mockImplementation(target => history.replaceState(null, '', target));
  AppStateModel.set('EditViewHistory', '#travel');
  const page = await open(assembly([]));
  control(page, 'btnAssemblyWork')?.click();
  expect(navigate.mock.calls).toEqual([
    ['#callreport/12/7/assemblywork', { trigger: false }],
    ['#callreport/12/7/assemblywork/add', { trigger: true }],
  ]);
  expect(AppStateModel.attributes).toMatchObject({
    EditViewHistory: '#travel,#callreport/12/7',
    CurrentView: '#callreport/12/7/assemblywork',
  });
});

const detail = { SerialNumber: 'A1', PhotoNo: 3 };

test.each<[string, object[], string, boolean]>([
  ['no unit', [{ PK: 1, Quantity: 0 }], 'Assembly Work', false],
  ['units without serial numbers', [{ PK: 1, Quantity: 10 }], 'Assembly Work (10 of 10)', false],
  [
    'a unit without its number',
    [{ PK: 1, Quantity: 2, AssyRequireSNs: true, AssemblyItemDetails: [detail, {}] }],
    'Assembly Work (1 of 2)',
    true,
  ],
])('the way to the assembly work tells of %s', async (_case, items, text, isMissing) => {
  const row = control(await open(assembly(items)), 'btnAssemblyWork');
  expect(row?.textContent?.replace(/\s+/g, ' ').trim()).toBe(text);
  expect(row?.querySelector('.error') !== null).toBe(isMissing);
});
