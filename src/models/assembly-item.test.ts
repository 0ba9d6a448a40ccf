import { beforeAll, expect, test } from 'vitest';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { type AssemblyItem, AssemblyItemModel } from './assembly-item';
import { AssemblyItemCollection } from './assembly-item-collection';
import {
  AddNewAssemblyItemDetail,
  type AssemblyItemDetail,
  AssemblyItemDetailAddSNJustificationRequirement,
  AssemblyItemDetailComplete,
  AssemblyItemDetailRequiredJustificationType,
  AssemblyItemDetailStarted,
  AssemblyItemHasMissingDetails,
  DeleteAssemblyItemDetails,
} from './assembly-item-details';
import type { ValidationMessage } from './validation-message';

const BLANK = 'Blank Assembly Serial Number';
const DUPLICATE = 'Duplicate Assembly Serial Number';

const detail = (data: Partial<AssemblyItemDetail> = {}): AssemblyItemDetail => ({
  PK: '1',
  AssemblyItemNo: 7,
  SerialNumber: '',
  PhotoNo: null,
  PhotoFilePath: null,
  ...data,
});
const complete = (PK: string) => detail({ PK, SerialNumber: 'A1', PhotoNo: 5 });
const justified = (JustificationType: string, JustificationReasonNo = 1) => [
  { JustificationType, JustificationReasonNo },
];

beforeAll(() => loadLocalizedStrings('en'));

test.each<[string, Partial<AssemblyItemDetail>, { started: boolean; complete: boolean }]>([
  ['nothing', {}, { started: false, complete: false }],
  ['a number alone', { SerialNumber: 'A1' }, { started: true, complete: false }],
  ['number and photo', { SerialNumber: 'A1', PhotoNo: 5 }, { started: true, complete: true }],
  ['a photo of the browser', { SerialNumber: 'A1', FormData: new FormData() }, { started: true, complete: true }],
  ['blanks and a photo', { SerialNumber: '  ', PhotoNo: 5 }, { started: true, complete: false }],
  [
    'a justified blank number',
    { SerialNumber: null, PhotoNo: 5, Justifications: justified(BLANK) },
    { started: true, complete: true },
  ],
  [
    'a justification without a reason',
    { PhotoNo: 5, Justifications: justified(BLANK, 0) },
    { started: true, complete: false },
  ],
  ['a photo that waits', { PhotoFilePath: 'file://a' }, { started: true, complete: false }],
  [
    'a photo whose upload failed',
    { PhotoFilePath: 'file://a', isSNPhotoUploadFailed: true },
    { started: false, complete: false },
  ],
])('a unit with %s', (_, data, state) => {
  const unit = detail(data);
  expect({ started: AssemblyItemDetailStarted(unit), complete: AssemblyItemDetailComplete(unit) }).toEqual(state);
});

test('a duplicate number waits for its own justification; a new requirement replaces the old one', () => {
  const unit = complete('-1');
  AssemblyItemDetailAddSNJustificationRequirement(unit, BLANK);
  AssemblyItemDetailAddSNJustificationRequirement(unit, DUPLICATE);
  expect(unit.ValidationResults).toMatchObject([{ JustificationType: DUPLICATE, PK: '-1', SourcePK: '-1' }]);
  expect(AssemblyItemDetailRequiredJustificationType(unit)).toBe(DUPLICATE);
  expect(AssemblyItemDetailComplete(unit)).toBe(false);
  expect(AssemblyItemDetailComplete({ ...unit, Justifications: justified(DUPLICATE) })).toBe(true);
});

test('an item misses units only while serial numbers are required and too few are complete', () => {
  const item = { AssyRequireSNs: true, Quantity: 3, AssemblyItemDetails: [complete('1'), complete('2'), detail()] };
  const full = { ...item, AssemblyItemDetails: ['1', '2', '3', '4'].map(complete) };
  const isMissing = [item, { ...item, AssemblyItemDetails: undefined }, full, { ...item, AssyRequireSNs: false }];
  expect(isMissing.map(AssemblyItemHasMissingDetails)).toEqual([true, true, false, false]);
});

test('new units take the first free key, and only unstarted ones go, the last first', () => {
  const item: { PK: number; AssemblyItemDetails?: AssemblyItemDetail[] } = { PK: 7 };
  const keys = () => item.AssemblyItemDetails?.map(({ PK }) => PK);
  AddNewAssemblyItemDetail(item);
  expect(keys()).toEqual(['-1']);
  item.AssemblyItemDetails = [detail({ PK: '-1' }), complete('-3')];
  AddNewAssemblyItemDetail(item);
  AddNewAssemblyItemDetail(item);
  expect(keys()).toEqual(['-1', '-3', '-2', '-4']);
  DeleteAssemblyItemDetails(item, 0);
  expect(keys()).toHaveLength(4);
  DeleteAssemblyItemDetails(item, 2);
  expect(keys()).toEqual(['-1', '-3']);
  DeleteAssemblyItemDetails(item, 5);
  expect(keys()).toEqual(['-3']);
});

test('a label photo counts however it is held', () => {
  const photos: Partial<AssemblyItem>[] = [
    { KeyRecPhotoNo: 5 },
    { FormData: new FormData() },
    { KeyRecPhotoFilePath: 'file://a' },
    { KeyRecPhotoNo: 0, KeyRecPhotoFilePath: '' },
  ];
  const hasPhoto = photos.map(data => new AssemblyItemModel(data).hasKeyRecPhoto());
  expect(hasPhoto).toEqual([true, true, true, false]);
});

test('totals count finished units, cents and approvals', () => {
  const items = new AssemblyItemCollection([
    { PK: 1, Quantity: 2, SubTotal: 0.125, ApprovedForSignature: true },
    { PK: 2, Quantity: 3, SubTotal: 0.125, AssyRequireSNs: true, AssemblyItemDetails: [complete('1'), detail()] },
  ]);
  expect(items.getSNTotals()).toEqual({ TotalSNs: 3, TotalQuantity: 5 });
  expect(items.sumSubTotal()).toBe(0.26);
  expect(items.getAllApprovedForSignature()).toBe(false);
  const none = new AssemblyItemCollection();
  expect([none.sumSubTotal(), none.getAllApprovedForSignature()]).toEqual([0, true]);
});

test('a copy to be sent leaves out unstarted units, and the edited list keeps them', () => {
  const photographed = detail({ PK: '-2', FormData: new FormData() });
  const items = new AssemblyItemCollection([
    { PK: 1, AssemblyItemDetails: [detail(), photographed], Colour: 'red' } as object,
    { PK: 2 },
  ]);
  const copy = items.clone();
  copy.filterAssemblyItemDetailsForSave();
  expect(copy.toJSON()).toMatchObject([{ PK: 1, AssemblyItemDetails: [{ PK: '-2' }], Colour: 'red' }, { PK: 2 }]);
  expect(items.at(0)?.get('AssemblyItemDetails')).toHaveLength(2);
});

test('items that have an attribute come first, later ones too', () => {
  const items = new AssemblyItemCollection([{ PK: 1 }, { PK: 2, KeyRec: 'a' }, { PK: 3 }]);
  items.sortByField('KeyRec');
  items.add([{ PK: 4 }, { PK: 5, KeyRec: 'b' }]);
  expect(items.models.map(item => item.id)).toEqual([2, 5, 1, 3, 4]);
});

const expense = (KeyRec?: string, PurchaseOrderID?: string) => ({ IsExpense: true, KeyRec, PurchaseOrderID });
const general = (RetailerDeptNo: number, KeyRec?: string, PurchaseOrderID?: string) => ({
  IsExpense: false,
  RetailerDeptNo,
  RetailerDeptDescription: `Dept ${RetailerDeptNo}`,
  KeyRec,
  PurchaseOrderID,
});

test.each<[string, object[], string[]]>([
  ['one pair a group', [expense('E', 'P'), expense('E', 'P'), general(2, 'G', 'Q'), general(1, 'H', 'R')], []],
  [
    'mixed departments',
    [general(1, 'A', 'P'), general(1, 'B', 'P')],
    ['All General Assembly items within a given Retailer Department must use the same Key Rec and Retailer PO.'],
  ],
  [
    'mixed expenses',
    [expense('A', 'P'), expense('A', 'Q')],
    ['All Expense Assembly Items must use the same Key Rec and Retailer PO.'],
  ],
  [
    'numbers shared with the expenses',
    [general(1, 'E', 'Q'), general(2, 'G', 'P'), expense('E', 'P')],
    [
      "'Dept 1' Key Rec can not be the same as the Expense Key Rec.",
      "'Dept 2' Retailer PO can not be the same as the Expense Retailer PO.",
    ],
  ],
  ['the longest numbers', [general(1, 'K'.repeat(10), 'P'.repeat(30))], []],
  [
    'longer ones',
    [general(1, 'K'.repeat(11), 'P'.repeat(31))],
    ['Key Rec cannot exceed 10 characters.', 'Retailer PO cannot exceed 30 characters.'],
  ],
  ['blanks', [expense('  ', 'P')], ["Key Rec for 'Expense' cannot be blank."]],
  [
    'an empty group, after which nothing is compared',
    [general(1), general(2, 'A', 'P'), general(2, 'B', 'P')],
    ["Key Rec for 'Dept 1' cannot be blank.", "PO for 'Dept 1' cannot be blank."],
  ],
  ['a later Key Rec', [general(1, '', 'P'), general(1, 'A', 'Q')], []],
  ['POs alone', [general(1, '', 'P'), general(1)], ["Key Rec for 'Dept 1' cannot be blank."]],
])('Key Rec and PO: %s', (_, items, texts) => {
  const findings: ValidationMessage[] = [];
  new AssemblyItemCollection(items).beforeUpdate(findings);
  const expected = texts.map(Message => ({ IsError: true, IsWarning: false, type: 'AssemblyItem', Message }));
  expect(findings).toEqual(expected);
});
