import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AppModel } from '../../models/app';
import type { AssemblyItem } from '../../models/assembly-item';
import type { AssemblyItemDetail } from '../../models/assembly-item-details';
import { pages } from '../../services/screen';
import { answer, back, prepare, reset, service } from '../callreport/testing';
import { PageView } from '../common/page';
import { type SerialNumberWork, update } from './serialnumber-done';
import { blank, item, openOrder, unit } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

const BLANK = 'Blank Assembly Serial Number';
const DUPLICATE = 'Duplicate Assembly Serial Number';
const because = (JustificationType: string) => ({ Justifications: [{ JustificationType, JustificationReasonNo: 1 }] });

function work(details: AssemblyItemDetail[], others: AssemblyItem[] = []) {
  const order = openOrder([item(1, { AssyRequireSNs: true, AssemblyItemDetails: details }), ...others]);
  class Work extends PageView implements SerialNumberWork {
    readonly model = order.model;
    readonly sja = order.sja;
    readonly disabled = false;
    assemblyItem = { ...order.model.get('AssemblyItems').models[0].attributes } as AssemblyItem;
    saveSerialPhotos = vi.fn(async () => true);
    createMissingAssemblyItemDetails = vi.fn();
    renderSerialNumberList = vi.fn();
    render() {}
    updateModel() {
      this.model.get('AssemblyItems').get(1)?.set(this.assemblyItem);
      this.model.assemblyChangedAfterFetch = true;
    }
  }
  const page = new Work();
  pages.changePage(page);
  return page;
}

test.each<[string, AssemblyItemDetail[], string[]]>([
  ['a row without a photo', [unit('1', 'A', { PhotoNo: null }), blank('2')], ['S/N 1 is missing a photo.']],
  [
    'three without a photo',
    [1, 2, 3, 4].map(no => unit(`${no}`, `${no}`, { PhotoNo: no === 3 ? 5 : null })),
    ['S/Ns 1, 2 and 4 are missing photos.'],
  ],
  [
    'no number, and no photo',
    [unit('1', ' '), unit('2', 'B', { PhotoNo: null })],
    ['S/N 2 is missing a photo.', 'S/N 1 is blank.'],
  ],
  ['blanks around a number', [unit('1', 'A '), unit('2', ' A'), unit('3', 'a')], ['detected for S/Ns 1 and 2']],
  ["another item's number", [unit('1', 'X'), unit('2', 'B')], ['detected for S/N 1']],
])('%s keeps Done from saving', async (_case, details, texts) => {
  const page = work(details, [item(2, { AssemblyItemDetails: [unit('9', 'X')] })]);
  void update(page);
  expect(page.isSaving).toBe(true);
  const box = await vi.waitFor(() => document.querySelector('dialog[open]') ?? Promise.reject());
  for (const text of texts) expect(box.textContent).toContain(text);
  await answer(texts[0], 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect([page.saveSerialPhotos.mock.calls, service.sent, back.mock.calls]).toEqual([[], [], []]);
});

test('reasons let blank and equal numbers pass, and one that is settled is forgotten', async () => {
  const ValidationResults = [{ IsLocalJustificationRequirement: true, JustificationType: DUPLICATE }] as never;
  const page = work([
    unit('1', '', because(BLANK)),
    unit('2', 'A', because(DUPLICATE)),
    unit('3', 'A', because(DUPLICATE)),
    unit('4', 'D', { ...because(DUPLICATE), ValidationResults }),
    blank('5'),
  ]);
  await update(page);
  expect(back).toHaveBeenCalledOnce();
  expect(service.sent[0].body).toMatchObject({
    AssemblyItems: [{ AssemblyItemDetails: [{}, {}, {}, { Justifications: [], ValidationResults: null }] }],
  });
});

test('a photo without a number from the web service is told, and nothing is saved', async () => {
  const page = work([unit('1', 'A', { PhotoNo: null, PhotoFilePath: 'file:///a.jpg' })]);
  page.updateModel();
  void update(page);
  void update(page);
  await answer('The photo for S/N 1 failed to upload properly.', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(page.saveSerialPhotos).toHaveBeenCalledOnce();
  expect(service.sent).toEqual([]);
});

test.each([
  ['the units as the web service has checked them', [{ PK: 1, AssemblyItemDetails: [unit('81', 'A')] }], '81'],
  ['its own units when the answer lacks the item', [{ PK: 90, AssemblyItemDetails: [] }], '1'],
])('after findings the page shows %s', async (_case, ResultingAssemblyItems, key) => {
  const page = work([unit('1', 'A')]);
  page.updateModel();
  service.answers = [() => ({ ValidationMessages: [{ IsError: true, Message: 'Unknown' }], ResultingAssemblyItems })];
  void update(page);
  await answer('Unknown', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(page.assemblyItem.AssemblyItemDetails.map(({ PK }) => PK)).toEqual([key]);
  expect([page.model.assemblyChangedAfterFetch, back.mock.calls]).toEqual([true, []]);
});

test('offline each unit is marked, and photos may wait', async () => {
  AppModel.set('OnlineState', false);
  const page = work([unit('1', 'A', { PhotoNo: null, PhotoFilePath: 'file:///a.jpg' }), blank('2')]);
  page.updateModel();
  await update(page);
  expect(back).toHaveBeenCalledOnce();
  const [first] = page.model.get('AssemblyItems');
  expect(first.get('AssemblyItemDetails')).toMatchObject([
    { IsBeingSavedOffline: true },
    { IsBeingSavedOffline: true },
  ]);
});
