import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import {
  type AssemblyItemDetail,
  AssemblyItemDetailHasBlankSNJustification,
  AssemblyItemDetailHasDuplicateSNJustification,
  AssemblyItemDetailRequiredJustificationType,
} from '../../models/assembly-item-details';
import { JustificationModel } from '../../models/justification';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { carryOut } from '../../services/ask';
import { callService } from '../../services/web-service';
import { justify } from '../common/justification-dialog';
import { saveWorkOrder } from './save-work-order';
import type { SerialNumberPage } from './serialnumber';

/** What has to be, or was, justified about a unit; nothing when its number needs no reason. */
export function justifiedType(detail: AssemblyItemDetail) {
  const required = AssemblyItemDetailRequiredJustificationType(detail);
  if (required) return required;
  if (AssemblyItemDetailHasBlankSNJustification(detail)) return 'Blank Assembly Serial Number';
  return AssemblyItemDetailHasDuplicateSNJustification(detail) ? 'Duplicate Assembly Serial Number' : undefined;
}

export const isBlankJustified = (detail: AssemblyItemDetail) =>
  justifiedType(detail) === 'Blank Assembly Serial Number';

/** A reason that was given for something else does not count. */
function givenJustification(detail: AssemblyItemDetail) {
  const [given] = detail.Justifications ?? [];
  return given?.JustificationType === justifiedType(detail) ? given : undefined;
}

const reasonOf = ({ assemblyJustificationReasons }: SerialNumberPage, detail: AssemblyItemDetail) =>
  assemblyJustificationReasons.find(
    reason => reason.JustificationReasonNo === givenJustification(detail)?.JustificationReasonNo,
  );

/** As in "Blank - Plate is missing". */
export function describeReason(page: SerialNumberPage, detail: AssemblyItemDetail) {
  const { SerialNumberListView_Blank, SerialNumberListView_Duplicate } = LocalizedStrings.MobileClient_Views;
  const kind = isBlankJustified(detail) ? SerialNumberListView_Blank : SerialNumberListView_Duplicate;
  const isMissing = !givenJustification(detail);
  const { ShowSelectReasonButton } = LocalizedStrings.MobileClient_Literals;
  const reason = isMissing ? ShowSelectReasonButton : reasonOf(page, detail)?.Description;
  return { isMissing, text: reason ? `${kind} - ${reason}` : kind };
}

/** Asks why the number is missing or stands twice. */
export async function getJustificationReason(page: SerialNumberPage, detail: AssemblyItemDetail) {
  reportButton('SerialNumber', 'GetJustificationReason', `AssemblyItemDetailNo=${detail.PK}.`);
  const { TeamNo, ParentTimeNo } = page.sja.attributes;
  const given = givenJustification(detail);
  const record = given ?? { JustificationType: justifiedType(detail), TeamNo, ParentTimeNo };
  const justification = await justify(new JustificationModel({ ...record } as object), {
    includeInActiveReasons: given && !reasonOf(page, detail)?.Active,
  });
  if (!justification) return;
  const isSentAlone = page.disabled && connection.isOnline();
  const body = justification.toJSON() as unknown as NonNullable<typeof given>;
  if (isSentAlone && Number(detail.PK) > 0 && !(await saveJustification(detail, body))) return;
  detail.Justifications = [body];
  if (isSentAlone) return page.renderSerialNumberList();
  page.takeChange();
  if (page.disabled) await keepJustification(page); // nothing else is saved here
}

async function keepJustification(page: SerialNumberPage) {
  await saveWorkOrder(page, { objectName: 'Serial Number (saveJustification)' });
  page.trigger('ListenToModel');
}

/** Of a work order that can no longer be saved as a whole. */
function saveJustification({ PK }: AssemblyItemDetail, body: object) {
  return carryOut(() => callService('PUT', path`assemblyjustification/${PK}`, { body }), {
    objectName: 'Serial Number (saveJustification)',
    data: `assemblyItemDetailPK: ${PK}`,
    whatHappened: 'An error occurred while saving a Justification.',
  });
}
