import { groupBy } from '../lib/group';
import { escapeMarkup } from '../lib/markup';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import type { AssemblyItemModel } from './assembly-item';
import { errorMessage } from './validation-message';

const MAX_KEY_REC_LENGTH = 10;
const MAX_PO_LENGTH = 30;

interface Group {
  kind: 'Expense' | 'General';
  label: string;
  items: AssemblyItemModel[];
}

const numbersOf = (item: AssemblyItemModel) => ({
  keyRec: item.get('KeyRec') ?? '',
  po: item.get('PurchaseOrderID') ?? '',
});
type Numbers = ReturnType<typeof numbersOf>;

/** The numbers that a group goes by: those of its first item with a Key Rec, else of its last one with a PO. */
const commonNumbers = (all: Numbers[]) =>
  all.find(({ keyRec }) => keyRec) ?? all.findLast(({ po }) => po) ?? { keyRec: '', po: '' };

const isMixed = (all: Numbers[]) => all.some(({ keyRec, po }) => keyRec !== all[0].keyRec || po !== all[0].po);

/** The expense items come first, then the departments by number. */
function groupsOf(items: AssemblyItemModel[]): Group[] {
  const expenses = items.filter(item => item.get('IsExpense') === true);
  const others = items.filter(item => item.get('IsExpense') === false);
  const departments = groupBy(others, item => Number(item.get('RetailerDeptNo') ?? 0));
  const general = [...departments].sort(([a], [b]) => a - b).map(([, members]) => toGeneralGroup(members));
  if (!expenses.length) return general;
  const label = LocalizedStrings.MobileClient_Views.AssemblyItemTableView_ExpenseSKUTypeLabel;
  return [{ kind: 'Expense', label, items: expenses }, ...general];
}

const toGeneralGroup = (items: AssemblyItemModel[]): Group => ({
  kind: 'General',
  label: items[0].get('RetailerDeptDescription') ?? '',
  items,
});

function checkNumbers(label: string, { keyRec, po }: Numbers) {
  const texts = LocalizedStrings.Strings_AssemblyItem;
  const findings: string[] = [];
  if (!keyRec.trim()) findings.push(format(texts.Validate_AssemblyItems_KeyRec_Missing, label));
  else if (keyRec.length > MAX_KEY_REC_LENGTH) {
    findings.push(format(texts.AssemblyItem_Validate_KeyRec_ExceedsMaxLength, MAX_KEY_REC_LENGTH));
  }
  if (!po.trim()) findings.push(format(texts.Validate_AssemblyItems_PO_Missing, label));
  else if (po.length > MAX_PO_LENGTH) {
    findings.push(format(texts.AssemblyItem_Validate_PO_ExceedsMaxLength, MAX_PO_LENGTH));
  }
  return findings;
}

/** Expense items go by one Key Rec and PO, each department by its own; nobody shares with the expense items. */
export function checkKeyRecAndPO(items: AssemblyItemModel[]) {
  const texts = LocalizedStrings.Strings_AssemblyItem;
  const findings: string[] = [];
  let expense: Numbers | undefined;
  let areAllFilled = true; // numbers are compared only as long as none is missing
  for (const group of groupsOf(items)) {
    const all = group.items.map(numbersOf);
    const numbers = commonNumbers(all);
    const label = escapeMarkup(group.label);
    areAllFilled &&= all.every(({ keyRec, po }) => keyRec && po);
    if (areAllFilled) {
      if (isMixed(all)) findings.push(texts[`Validate_AssemblyItems_${group.kind}_KeyRec_PO_Mismatch`]);
      if (numbers.keyRec === expense?.keyRec) findings.push(format(texts.Validate_AssemblyItems_KeyRec_Shared, label));
      if (numbers.po === expense?.po) findings.push(format(texts.Validate_AssemblyItems_PO_Shared, label));
    }
    findings.push(...checkNumbers(label, numbers));
    if (group.kind === 'Expense') expense = numbers;
  }
  return findings.map(text => errorMessage('AssemblyItem', text));
}
