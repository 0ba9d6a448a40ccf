import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { AssemblyItemCollection } from '../../models/assembly-item-collection';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { answer, prepare, reset } from '../callreport/testing';
import { AssemblyItemTableView } from './assemblyitem-table';
import { StoreRequestsDialog } from './storerequests-dialog';
import { item, openOrder } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

const cells = (rows: Iterable<Element>) =>
  [...rows].map(row => [...row.children].map(cell => cell.textContent?.trim()).join(' | '));

test('items are summed by what they are paid for, in departments by name', () => {
  const GRILLS = { RetailerDeptNo: 9, RetailerDeptDescription: 'Cooking' };
  const collection = new AssemblyItemCollection([
    item(1, { AssemblySKUNo: 5, AssemblySKU: 'A5', Quantity: 2, UnitCost: 10, SubTotal: 20 }),
    item(2, { ...GRILLS, AssemblySKU: 'A6', UnitCost: 0, SubTotal: 1234.5 }),
    item(3, { AssemblySKUNo: 5, Quantity: 3, UnitCost: 11, SubTotal: 30 }),
    item(4, { RetailerDeptNo: 8, SubTotal: 0 }),
  ]);
  const view = new AssemblyItemTableView({ collection, skuType: 'General' });
  view.render();
  const rows = () => cells(view.el.querySelectorAll('tbody tr, tfoot tr'));
  const cooking = ['A6 | 2 |  | $1,234.50', 'Cooking Total | $1,234.50'];
  expect(rows()).toEqual([...cooking, 'A5 | 5 | $10.00 | $50.00', 'Garden Total | $50.00']);
  collection.get(1)?.set({ Quantity: 1, SubTotal: 10 });
  expect(rows()[2]).toBe('A5 | 4 | $10.00 | $40.00');
});

const request = (SKUCategory: string, SKU: string, Requested: number, Built: number) => ({
  SKUCategory,
  SKUDescription: SKU,
  SKU,
  OnHand: 5,
  Assembled: 1,
  Requested,
  Built,
});

async function openRequests(report?: object) {
  const { model } = openOrder([], report);
  new StoreRequestsDialog({ model }).show();
  await vi.waitFor(() => expect(popups.open).toBeInstanceOf(StoreRequestsDialog));
  const { el } = popups.open as StoreRequestsDialog;
  return { model, el, shown: () => cells(el.querySelectorAll('summary')) };
}

test('requests are counted by category, and narrowed to the open ones', async () => {
  const AssemblyItemRequests = [
    request('Grills', 'a', 3, 2),
    request('Chairs', 'b', 2, 2),
    request('Grills', 'c', 0, 0),
  ];
  vi.mocked(callService).mockResolvedValue({ AssemblyItemRequests });
  const { el, shown, model } = await openRequests();
  expect(callService).toHaveBeenCalledWith('GET', 'assemblyphoto/storerequests/3/');
  expect(shown()).toEqual(['Grills | 10 | 2 | 3 | 2', 'Chairs | 5 | 1 | 2 | 2']);
  el.querySelector('input')?.click();
  expect(shown()).toEqual(['Grills | 5 | 1 | 3 | 2']);
  expect([el.textContent?.includes('Refresh'), model.get('AssemblyItemRequests')]).toEqual([
    false,
    AssemblyItemRequests,
  ]);
  await answer('Current Store Requests', 'Close');
});

test('after a failure the last list is shown, and can be renewed', async () => {
  const AssemblyItemRequests = [request('Grills', 'a', 3, 2)];
  vi.mocked(callService).mockRejectedValueOnce(new FailedResponse(500, 'error'));
  vi.mocked(callService).mockResolvedValueOnce({ AssemblyItemRequests: [] });
  const opening = openRequests({ AssemblyItemRequests });
  await answer('AssemblyStoreRequestsDialog', 'OK');
  expect((await opening).shown()).toHaveLength(1);
  await answer('Could not load latest store requests.', 'Refresh');
  await answer('No Store Requests', 'Close');
});

test('a user without the right sees no list', async () => {
  vi.mocked(callService).mockRejectedValueOnce(new FailedResponse(403, 'error'));
  const dialog = new StoreRequestsDialog(openOrder([]));
  dialog.show();
  await dialog.finished;
  expect(popups.open).toBeUndefined();
});
