import type { AssemblyDetail, AssemblyItem, workOrderOf } from '../data/assembly-items.ts';
import type { World } from '../data/world.ts';
import { type JustificationType, needsJustification, type ValidationMessage, withoutMembers } from '../saving.ts';

const CLIENT_MARKS = ['KeyRecPhotoFilePath', 'FormData', 'online', 'selected'];

const isJustified = ({ Justifications = [] }: AssemblyDetail, type: JustificationType) =>
  Justifications.some(given => given.JustificationType === type && Number(given.JustificationReasonNo) > 0);

function missingJustification(detail: AssemblyDetail, numbers: string[]): JustificationType | undefined {
  const number = detail.SerialNumber?.trim();
  const type = number ? 'Duplicate Assembly Serial Number' : 'Blank Assembly Serial Number';
  const isInOrder = number && numbers.filter(other => other === number).length === 1;
  return isInOrder || isJustified(detail, type) ? undefined : type;
}

/** Each unit has a serial number of its own, or a reason why not. The same message is left with the unit. */
export function serialNumberMessages(items: AssemblyItem[]): ValidationMessage[] {
  const details = items.flatMap(item => item.AssemblyItemDetails ?? []);
  const numbers = details.map(({ SerialNumber }) => SerialNumber?.trim());
  return details.flatMap(detail => {
    const type = missingJustification(detail, numbers);
    if (!type) return [];
    const text = type.startsWith('Blank')
      ? 'A serial number is missing.'
      : `Serial number ${detail.SerialNumber} occurs more than once.`;
    const message = needsJustification(type, text, { PK: detail.PK });
    detail.ValidationResults = [message];
    return [message];
  });
}

/** The list is complete: what is no longer in it was removed. New items and units get their keys. */
export function storeItems(world: World, order: ReturnType<typeof workOrderOf>, sent: AssemblyItem[]) {
  order.items = withoutMembers(sent, CLIENT_MARKS).map(item => {
    const PK = item.PK > 0 ? item.PK : world.newKey();
    return {
      ...item,
      PK,
      AssemblyItemDetails: (item.AssemblyItemDetails ?? []).map(detail => ({
        PK: Number(detail.PK) > 0 ? detail.PK : String(world.newKey()),
        AssemblyItemNo: PK,
        SerialNumber: detail.SerialNumber ?? '',
        PhotoNo: detail.PhotoNo,
        Justifications: detail.Justifications ?? [],
        ValidationResults: null,
      })),
    };
  });
}
