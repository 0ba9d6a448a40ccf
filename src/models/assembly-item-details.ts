import type { AssemblyItem } from './assembly-item';
import type { ValidationMessage } from './validation-message';

export type SerialNumberJustification = 'Blank Assembly Serial Number' | 'Duplicate Assembly Serial Number';

/** One assembled unit with its serial number and the photo of it. */
export interface AssemblyItemDetail {
  /** The web service's key as text; "-1", "-2" ... for a unit added on the device. */
  PK: string;
  AssemblyItemNo: number;
  SerialNumber: string | null;
  PhotoNo: number | null;
  /** A photo taken on the phone that waits for its upload. */
  PhotoFilePath: string | null;
  /** A photo chosen in the browser that waits for its upload. */
  FormData?: FormData | null;
  isSNPhotoUploadFailed?: boolean;
  IsBeingSavedOffline?: boolean;
  Justifications?: { JustificationType: string; JustificationReasonNo: number }[];
  ValidationResults?: ValidationMessage[] | null;
}

type ItemWithDetails = Pick<AssemblyItem, 'PK'> & { AssemblyItemDetails?: AssemblyItemDetail[] | null };

export function AddNewAssemblyItemDetail(item: ItemWithDetails) {
  const details = item.AssemblyItemDetails ?? [];
  const taken = new Set(details.map(({ PK }) => Number(PK)));
  let key = -1;
  while (taken.has(key)) key--;
  const detail = { PK: String(key), AssemblyItemNo: item.PK, FormData: null, PhotoNo: null, PhotoFilePath: null };
  item.AssemblyItemDetails = [...details, { ...detail, SerialNumber: '' }];
}

/** Takes away as many units that nobody has worked on, the last ones first. */
export function DeleteAssemblyItemDetails(item: ItemWithDetails, count: number) {
  const details = item.AssemblyItemDetails ?? [];
  const blank = details.filter(detail => !AssemblyItemDetailStarted(detail));
  const deleted = blank.slice(Math.max(0, blank.length - count));
  item.AssemblyItemDetails = details.filter(detail => !deleted.includes(detail));
}

export const countCompleteDetails = (details?: AssemblyItemDetail[] | null) =>
  (details ?? []).filter(AssemblyItemDetailComplete).length;

export const AssemblyItemHasMissingDetails = (item: Partial<AssemblyItem>) =>
  Boolean(item.AssyRequireSNs) && (item.Quantity ?? 0) > countCompleteDetails(item.AssemblyItemDetails);

export const AssemblyItemDetailHasSN = ({ SerialNumber }: AssemblyItemDetail) => Boolean(SerialNumber?.trim());

export const AssemblyItemDetailHasPhoto = (detail: AssemblyItemDetail) =>
  (detail.PhotoNo ?? 0) > 0 ||
  detail.FormData != null ||
  Boolean(detail.PhotoFilePath && !detail.isSNPhotoUploadFailed);

export const AssemblyItemDetailStarted = (detail: AssemblyItemDetail) =>
  AssemblyItemDetailHasSN(detail) || AssemblyItemDetailHasPhoto(detail);

const isJustified = ({ Justifications }: AssemblyItemDetail, type: SerialNumberJustification) =>
  Boolean(Justifications?.some(given => given.JustificationType === type && given.JustificationReasonNo > 0));

export const AssemblyItemDetailHasBlankSNJustification = (detail: AssemblyItemDetail) =>
  isJustified(detail, 'Blank Assembly Serial Number');

export const AssemblyItemDetailHasDuplicateSNJustification = (detail: AssemblyItemDetail) =>
  isJustified(detail, 'Duplicate Assembly Serial Number');

export const AssemblyItemDetailRequiredJustificationType = ({ ValidationResults }: AssemblyItemDetail) =>
  ValidationResults?.find(result => result.IsJustificationRequirement)?.JustificationType ?? null;

/** Replaces what was required of the unit before. */
export function AssemblyItemDetailAddSNJustificationRequirement(
  detail: AssemblyItemDetail,
  type: SerialNumberJustification,
) {
  const requirement = {
    IsError: false,
    IsWarning: false,
    IsJustificationRequirement: true,
    IsLocalJustificationRequirement: true,
    JustificationType: type,
    Message: type,
    PK: detail.PK,
    SourcePK: detail.PK,
  };
  detail.ValidationResults = [requirement];
}

export function AssemblyItemDetailComplete(detail: AssemblyItemDetail) {
  const isDuplicate = AssemblyItemDetailRequiredJustificationType(detail) === 'Duplicate Assembly Serial Number';
  return (
    (AssemblyItemDetailHasSN(detail) || AssemblyItemDetailHasBlankSNJustification(detail)) &&
    AssemblyItemDetailHasPhoto(detail) &&
    (!isDuplicate || AssemblyItemDetailHasDuplicateSNJustification(detail))
  );
}
