import { beforeEach, expect, test, vi } from 'vitest';
import { SJAModel } from '../../models/assignment';
import { EmployeeModel } from '../../models/employee';
import { StoreInfoModel } from '../../models/information';
import { UserModel } from '../../models/user';
import { popups } from '../../services/screen';
import { openText, turn } from '../calendar/testing';
import { PasteTDLinxIDsView } from './paste-tdlinxids';
import { SelectJobView } from './select-job';
import { SelectStoreView } from './select-store';
import { answer, answerLater, prepare, pressAll, sentTo } from './testing';

vi.mock('../../services/web-service', { spy: true });

const row = (PK: number) => ({ PK, LongName: `Store ${PK}`, TDLinxID: `00${PK}`, LastVisit: '' });
const found = (...PKs: number[]) => ({ MobileStoreRows: PKs.map(row), ReturnedStoreRows: 1, TotalStoreRows: 1 });
const chosen = { selectedJobNo: 301, selectedStores: [new StoreInfoModel(row(9))] };
const keys = (stores: unknown) => (stores as StoreInfoModel[]).map(({ id }) => id);
const bodies = (path: string) => sentTo(path).map(({ body }) => body);

beforeEach(async () => {
  await prepare();
  UserModel.set('Employee', new EmployeeModel({ PK: 42 }), { silent: true });
});

function type(text: string) {
  const field = popups.open?.el.querySelector('textarea, .search input') as HTMLInputElement;
  field.value = text;
  field.dispatchEvent(new Event('input'));
}

const tick = (name: string) =>
  [...(popups.open?.el.querySelectorAll('label') ?? [])].find(label => label.textContent.includes(name))?.click();

test('stores stay ticked over several searches, of which only the latest is listed', async () => {
  const picker = new SelectStoreView(chosen);
  picker.show();
  answer('getstores', found(1, 2, 9));
  type('S');
  type('St');
  await vi.waitFor(() => expect(openText()).toContain('Store 1'));
  expect(openText()).not.toContain('Store 9');
  tick('Store 2');

  const sendOld = answerLater('getstores', found(2, 3));
  type('Old');
  await vi.waitFor(() => expect(sentTo('getstores')).toHaveLength(2));
  type('New');
  sendOld(found(7));
  await vi.waitFor(() => expect(openText()).toContain('Store 3'));
  expect(openText()).not.toContain('Store 7');
  tick('Store 3');
  tick('Restrict To My Stores');
  await vi.waitFor(() => expect(sentTo('getstores')).toHaveLength(4));
  await pressAll('Add Stores');
  expect(keys(await picker.finished)).toEqual([2, 3]);
  expect(bodies('getstores').map(({ Filter }) => Filter)).toEqual(['St', 'Old', 'New', 'New']);
  expect(bodies('getstores').at(-1)).toEqual({ Filter: 'New', JobNo: 301, EmployeeNo: '' });
});

test('a list that is cut off tells how many stores there are', async () => {
  const rows = Array.from({ length: 100 }, (_, index) => row(index + 100));
  answer('getstores', { MobileStoreRows: rows, ReturnedStoreRows: 100, TotalStoreRows: 250 }, found(1));
  new SelectStoreView(chosen).show();
  type('S');
  await vi.waitFor(() => expect(openText()).toContain('100 Results of 250'));
  await pressAll('Clear Selected Job');
  await vi.waitFor(() => expect(openText()).toContain('Store 1'));
  expect(openText()).not.toContain('Results');
  expect(bodies('getstores').at(-1)).toEqual({ Filter: 'S', JobNo: '0', EmployeeNo: 42 });
});

test('pasted identifiers are sent once each, and every store found is added', async () => {
  answer('getpastedtdlinxids', found(1, 2, 9));
  const picker = new PasteTDLinxIDsView(chosen);
  picker.show();
  type("(002, 001;\n002\t009) x-1'\n");
  await vi.waitFor(() => expect(openText()).toContain('2 TDLinxIDs found (1 not eligible)'));
  expect(openText()).toContain("Store not eligible or not found.TDLinxID: x-1'");
  await pressAll('Clear Selected Job');
  await turn();
  const pastedIDs = ['002', '001', '009', "x-1'"];
  expect(bodies('getpastedtdlinxids')).toEqual([
    { pastedIDs, jobNo: 301, employeeNo: 42 },
    { pastedIDs, jobNo: null, employeeNo: 42 },
  ]);
  await pressAll('Add Stores');
  expect(keys(await picker.finished)).toEqual([1, 2]);
});

test('without a job for the chosen stores, all jobs can be listed; the chosen one is marked', async () => {
  answer(
    'getjobs',
    { MobileJobRows: [] },
    {
      MobileJobRows: [
        { PK: 301, ID: 'J-1' },
        { PK: 302, ID: 'J-2' },
      ],
    },
  );
  const sjamodel = new SJAModel({});
  const picker = new SelectJobView({ sjamodel, selectedJobNo: 301, selectedStoreNos: [1] });
  const cleared = vi.fn();
  picker.on('btnClear_clicked', cleared);
  picker.show();
  await vi.waitFor(() => expect(popups.open?.el.querySelector('p:not([hidden])')?.textContent).toContain('no jobs'));
  await pressAll('Clear Selected Stores');
  await vi.waitFor(() => expect(picker.el.querySelector('[aria-pressed=true]')?.textContent).toContain('J-1'));
  expect([cleared.mock.calls.length, sjamodel.get('JobInfo')?.id]).toEqual([1, 301]);
  expect(bodies('getjobs')).toEqual([{ storenos: [1] }, { storenos: [] }]);
  (picker.el.querySelector('[aria-pressed=false]') as HTMLElement).click();
  expect([await picker.finished, picker.jobno]).toEqual(['btnselectFilter_clicked', 302]);
});
