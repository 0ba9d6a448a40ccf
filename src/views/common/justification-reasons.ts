import { hasInternetConnection } from '../../device/network';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import type { JustificationModel } from '../../models/justification';
import { ask } from '../../services/ask';
import { callService } from '../../services/web-service';

export interface JustificationReason {
  JustificationReasonNo: number;
  Description: string;
  JustificationType: string;
  Active: boolean;
  RequiresExplanation: boolean;
}

/** On the device, which holds only those about serial numbers. */
function storedReasons(type: string, includeInactive: boolean) {
  const reasons = (AppModel.get('AssemblyJustificationReasons') || []) as JustificationReason[];
  return reasons.filter(reason => reason.JustificationType === type && (includeInactive || reason.Active));
}

/** The reasons to choose from; nothing when they cannot be had, which the user has then been told. */
export async function loadReasons(model: JustificationModel, includeInactive: boolean) {
  const { JustificationType = '', TeamNo, ParentTimeNo } = model.attributes;
  if (!connection.isOnline()) {
    const stored = storedReasons(JustificationType, includeInactive);
    // Work that was sent may come back to be justified before the user can go online.
    if (stored.length || !hasInternetConnection()) return stored;
  }
  const query = {
    justificationType: JustificationType,
    teamNo: TeamNo ?? '',
    parentTimeNo: ParentTimeNo ?? '',
    includeInActiveReasons: includeInactive || undefined,
  };
  const request = () => callService('GET', 'justificationreasons/', { query });
  const answer = await ask(request, { objectName: 'Status Reason List' });
  return (answer as { Collection: JustificationReason[] } | undefined)?.Collection;
}
