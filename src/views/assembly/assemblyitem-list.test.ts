import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { AssemblyItem } from '../../models/assembly-item';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages, popups } from '../../services/screen';
import { answer, prepare, reset } from '../callreport/testing';
import { PageView } from '../common/page';
import { AssemblyItemListView } from './assemblyitem-list';
import { changeQuantity, type QuantityRules } from './quantity';
import { matches } from './sku-search';
import { blank, item, sku, unit } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(() => {
  reset();
  class EmptyPage extends PageView {
    render() {}
  }
  pages.changePage(new EmptyPage());
});

const NONE: QuantityRules = {};
const KEEP: QuantityRules = { enforceMinimumAssemblyItemDetails: true };
const FILL: QuantityRules = { ...KEEP, createMissingAssemblyItemDetails: true };
const units = [unit('1', 'A'), blank('2'), unit('3', 'C'), blank('4')];

test.each<[string, QuantityRules, number, string[]]>([
  ['', NONE, 1, ['1', '2', '3', '4']],
  ['-3', NONE, 1, ['1', '2', '3', '4']],
  ['1000', NONE, 999, ['1', '2', '3', '4']],
  ['1', KEEP, 2, ['1', '3']],
  ['3', KEEP, 3, ['1', '2', '3']],
  ['6', KEEP, 6, ['1', '2', '3', '4']],
  ['6', FILL, 6, ['1', '2', '3', '4', '-1', '-2']],
])('typing "%s" (%o) gives %d, with the units %o', (typed, rules, quantity, keys) => {
  const edited = item(1, { UnitCost: 1.005, AssemblyItemDetails: units });
  changeQuantity(edited, typed, rules);
  expect([edited.Quantity, edited.AssemblyItemDetails.map(({ PK }) => PK)]).toEqual([quantity, keys]);
  expect(edited.SubTotal).toBe({ 1: 1.01, 2: 2.01, 3: 3.02, 6: 6.03, 999: 1004 }[quantity]);
});

test.each([
  ['CHAIR 12', true],
  ['0361-2', true],
  ['88-1 2', true],
  ['asm12', true],
  ['chair12', false],
])('a search for "%s" finds the product: %s', (text, isFound) => {
  expect(matches(sku(12), text)).toBe(isFound);
});

function open(items: AssemblyItem[]) {
  const skus = [
    sku(1),
    sku(2, { ProductUPC: '777' }),
    sku(3, { ProductUPC: '7-7-7' }),
    sku(5, { ProductUPC: '7770' }),
    sku(4, { ProductUPC: '55' }),
  ];
  const list = new AssemblyItemListView({ assemblyItems: items, skus, displayMode: 'add' });
  pages.currentPageView?.el.append(list.el);
  list.render();
  return list;
}
const offered = (list: AssemblyItemListView) => [...list.el.querySelectorAll('strong')].map(each => each.textContent);

test('a scanned product is added once, under a key of its own and the numbers of its department', async () => {
  const list = open([item(-1, { RetailerDeptNo: 22, KeyRec: 'X' }), item(-2, { KeyRec: 'K' })]);
  const changed = vi.fn();
  list.on('assemblyItemsChanged', changed);
  void list.selectUPC('999<b>');
  await answer('No items with UPC 999<b> were found.', 'OK');
  void list.selectUPC('777');
  expect(offered(list)).toEqual(['Chair 3', 'Chair 5']);

  void list.selectUPC('5-5');
  await answer('Add item?', 'Cancel');
  expect(changed).not.toHaveBeenCalled();
  void list.selectUPC('5-5');
  await vi.waitFor(() => expect(document.activeElement).toBe(popups.open?.el.querySelector('input')));
  (document.activeElement as HTMLInputElement).value = '3';
  await answer('Add item?', 'OK');
  await vi.waitFor(() => expect(changed).toHaveBeenCalledOnce());
  const added = { PK: -3, AssemblySKUNo: 4, Quantity: 3, SubTotal: 12.75, KeyRec: 'K' };
  expect(list.assemblyItems[2]).toMatchObject(added);
  void list.selectUPC('55');
  await answer('have already been added', 'OK');
});

test('a catalogue is drawn as far as it is scrolled', () => {
  const skus = Array.from({ length: 45 }, (_, index) => sku(index + 1));
  const list = new AssemblyItemListView({ assemblyItems: [], skus, displayMode: 'add' });
  pages.currentPageView?.el.append(list.el);
  list.render();
  const counts = [offered(list).length];
  for (let scrolls = 0; scrolls < 3; scrolls++) {
    list.el.scrollIntoView({ block: 'end' });
    EventDispatcher.trigger('scroll');
    counts.push(offered(list).length);
  }
  expect(counts).toEqual([20, 40, 45, 45]);
});
