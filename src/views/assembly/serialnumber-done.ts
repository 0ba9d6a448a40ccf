import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { AssemblyItem } from '../../models/assembly-item';
import {
  type AssemblyItemDetail,
  AssemblyItemDetailAddSNJustificationRequirement,
  AssemblyItemDetailHasBlankSNJustification,
  AssemblyItemDetailHasDuplicateSNJustification,
  AssemblyItemDetailHasPhoto,
  AssemblyItemDetailHasSN,
  AssemblyItemDetailStarted,
  type SerialNumberJustification,
} from '../../models/assembly-item-details';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { application } from '../../services/application';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { whileSaving } from '../common/while-saving';
import { saveWorkOrder, type WorkOrderPage, type WorkOrderReply } from './save-work-order';

/** The serial numbers of one item, as their page holds them. */
export interface SerialNumberWork extends WorkOrderPage {
  /** The working copy of the item. */
  assemblyItem: AssemblyItem;
  readonly disabled: boolean;
  /** Writes the working copy into the call report, which then waits to be saved. */
  updateModel(): void;
  createMissingAssemblyItemDetails(): void;
  renderSerialNumberList(): void;
  /** Uploads the new photos; false when one failed, and the user has been told. */
  saveSerialPhotos(): Promise<boolean>;
}

const BLANK = 'Blank Assembly Serial Number';
const DUPLICATE = 'Duplicate Assembly Serial Number';

/**
 * Done: checks the units, uploads their photos, saves the work order and goes back; false when something keeps it from
 * that. Ignored while it runs.
 */
export async function update(page: SerialNumberWork) {
  const isDone = await whileSaving(
    page,
    async () => (await validateLocal(page)) && (await page.saveSerialPhotos()) && saveChanges(page),
  );
  if (isDone) application.VUVeruda.back();
  return isDone;
}

async function saveChanges(page: SerialNumberWork) {
  return !page.model.assemblyChangedAfterFetch || ((await hasValidSNPhotoNos(page)) && saveCallReport(page));
}

const serialNumberOf = ({ SerialNumber }: AssemblyItemDetail) => SerialNumber?.trim() ?? '';

/** How often each serial number occurs in the whole work order; of this item, as it stands on the page. */
function countSerialNumbers({ model, assemblyItem }: SerialNumberWork) {
  const others = model.get('AssemblyItems').models.filter(item => !sameKey(item.id, assemblyItem.PK));
  const details = [assemblyItem, ...others.map(item => item.attributes)].flatMap(
    item => item.AssemblyItemDetails ?? [],
  );
  const counts = new Map<string, number>();
  for (const number of details.map(serialNumberOf)) counts.set(number, (counts.get(number) ?? 0) + 1);
  return counts;
}

/** Tells for each unit whether another one has its serial number. */
function checkForDuplicateSN(page: SerialNumberWork) {
  const counts = countSerialNumbers(page);
  return (detail: AssemblyItemDetail) => AssemblyItemDetailHasSN(detail) && counts.get(serialNumberOf(detail)) !== 1;
}

const isKnownDuplicate = ({ ValidationResults }: AssemblyItemDetail) =>
  ValidationResults?.some(result => result.IsLocalJustificationRequirement && result.JustificationType === DUPLICATE);

/** The other unit may have got a serial number of its own since. */
function dropSettledDuplicates(page: SerialNumberWork, isDuplicate: (detail: AssemblyItemDetail) => boolean) {
  const details = page.assemblyItem.AssemblyItemDetails;
  const settled = details.filter(
    detail => AssemblyItemDetailHasSN(detail) && isKnownDuplicate(detail) && !isDuplicate(detail),
  );
  for (const detail of settled) Object.assign(detail, { Justifications: [], ValidationResults: null });
  if (settled.length) redraw(page);
}

function redraw(page: SerialNumberWork) {
  page.updateModel();
  page.renderSerialNumberList();
}

function findFault(detail: AssemblyItemDetail, isDuplicate: boolean) {
  if (!AssemblyItemDetailStarted(detail)) return undefined;
  if (!AssemblyItemDetailHasPhoto(detail)) return 'photo';
  if (!AssemblyItemDetailHasSN(detail)) return AssemblyItemDetailHasBlankSNJustification(detail) ? undefined : BLANK;
  return isDuplicate && !AssemblyItemDetailHasDuplicateSNJustification(detail) ? DUPLICATE : undefined;
}

type Fault = ReturnType<typeof findFault>;

/** Each unit that was begun has a photo, and a serial number of its own or a reason why not. */
async function validateLocal(page: SerialNumberWork) {
  if (page.disabled) return true;
  const isDuplicate = checkForDuplicateSN(page);
  dropSettledDuplicates(page, isDuplicate);
  const faults = page.assemblyItem.AssemblyItemDetails.map(detail => findFault(detail, isDuplicate(detail)));
  if (!faults.some(Boolean)) return true;
  if (requireReasons(page, faults)) redraw(page);
  const texts = LocalizedStrings.MobileClient_Views;
  const { AssemblyItemDetail_Validate_DuplicateSN_Single, AssemblyItemDetail_Validate_DuplicateSN_Multiple } =
    LocalizedStrings.Strings_AssemblyItem;
  await tellFaults(
    nameUnits(
      faults.map(fault => fault === 'photo'),
      texts.SerialNumberView_SerialNumberPhotoMissing_Singular,
      texts.SerialNumberView_SerialNumberPhotoMissing_Plural,
    ),
    nameUnits(
      faults.map(fault => fault === BLANK),
      texts.SerialNumberView_SerialNumberJustificationMissing_Singular,
      texts.SerialNumberView_SerialNumberJustificationMissing_Plural,
    ),
    nameUnits(
      faults.map(fault => fault === DUPLICATE),
      AssemblyItemDetail_Validate_DuplicateSN_Single,
      AssemblyItemDetail_Validate_DuplicateSN_Multiple,
    ),
  );
  return false;
}

/** The rows then offer the choice of a reason. */
function requireReasons({ assemblyItem }: SerialNumberWork, faults: Fault[]) {
  const isReason = (fault: Fault): fault is SerialNumberJustification => fault === BLANK || fault === DUPLICATE;
  for (const [index, fault] of faults.entries()) {
    if (isReason(fault))
      AssemblyItemDetailAddSNJustificationRequirement(assemblyItem.AssemblyItemDetails[index], fault);
  }
  return faults.some(isReason);
}

/** Names the marked units by their place in the list; nothing when there are none. */
function nameUnits(marks: boolean[], singular: string, plural: string) {
  const positions = marks.flatMap((isMarked, index) => (isMarked ? [index + 1] : []));
  if (positions.length < 2) return positions.length ? format(singular, ...positions) : '';
  return format(plural, positions.slice(0, -1).join(', '), positions.at(-1));
}

const tellFaults = (...texts: string[]) =>
  MessageBox.tell(LocalizedStrings.MobileClient_Literals.ValidationErrors, texts.filter(Boolean).join('<br><br>'));

/** An upload may have been answered without a number. */
async function hasValidSNPhotoNos({ disabled, assemblyItem }: SerialNumberWork) {
  if (disabled || !connection.isOnline()) return true;
  const texts = LocalizedStrings.MobileClient_Views;
  const text = nameUnits(
    assemblyItem.AssemblyItemDetails.map(detail => AssemblyItemDetailStarted(detail) && !(Number(detail.PhotoNo) > 0)),
    texts.SerialNumberView_SerialNumberPhotoPKMissing_Singular,
    texts.SerialNumberView_SerialNumberPhotoPKMissing_Plural,
  );
  if (text) await tellFaults(text);
  return !text;
}

const saveCallReport = (page: SerialNumberWork) =>
  saveWorkOrder(page, {
    objectName: 'Serial Number (saveCallReport)',
    prepare: () => prepare(page),
    takeFindings: reply => takeFindings(page, reply),
  });

function prepare(page: SerialNumberWork) {
  const { PK, AssemblyItemDetails } = page.assemblyItem;
  const list = AssemblyItemDetails.map(({ SerialNumber }, index) => `S/N${index + 1}:${SerialNumber ?? ''} `).join('');
  const names = ['Function', 'SerialNumber', 'saveCallReport'];
  reportAppActionLog(ActionLevel.function, names, `AssemblyItemNo=${PK} SerialNumberList=${list}.`);
  if (connection.isOnline()) return;
  for (const detail of AssemblyItemDetails) detail.IsBeingSavedOffline = true;
  page.updateModel();
}

/** The web service notes with each unit what it still asks for. */
function takeFindings(page: SerialNumberWork, { ResultingAssemblyItems }: WorkOrderReply) {
  const { assemblyItem } = page;
  const checked = ResultingAssemblyItems?.find(({ PK }) => sameKey(PK, assemblyItem.PK)) as AssemblyItem | undefined;
  if (!checked?.AssemblyItemDetails) return;
  page.trigger('ListenToModel');
  assemblyItem.AssemblyItemDetails = checked.AssemblyItemDetails;
  page.createMissingAssemblyItemDetails();
  page.updateModel();
  page.trigger('StopListeningToModel');
  page.renderSerialNumberList();
}
