/*
 * Records a punch together with the device's position where that may be asked for, and tells the
 * employee when the position is missing or out of bounds. punchWithAlert makes the punch, waits
 * for locate, lets alertOf choose a dialog, then records. The block remembers whether a position
 * was asked for, and the assignment's model whether the employee has had the chance to be told.
 */
import { position } from '../../device/location';
import { clock } from '../../lib/clock';
import { AppModel } from '../../models/app';
import type { Punch, PunchModel } from '../../models/punch';
import { UserModel } from '../../models/user';
import { FormatOffsetDateTime } from '../../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { isAlertOn } from '../common/alert-setting';
import { isFresh } from '../worktime/location-compliance';
import { describePosition, millisecs } from '../worktime/punch-location';
import { PunchLocationDialog, type PunchLocationOptions } from '../worktime/punch-location-dialog';
import { makePunch, type PunchBlock, recordNewPunch } from '../worktime/punch-recording';

interface LocatingBlock extends PunchBlock {
  /** The device was asked for a position before. */
  hasLocated: boolean;
}

/** The first position takes the device longest; the later ones follow from it. */
async function locate(punch: PunchModel, block: LocatingBlock) {
  const isFirst = !block.hasLocated;
  // Set before the wait and kept after a failure, so a second punch counts as a later one even
  // while the first is still being located.
  block.hasLocated = true;
  try {
    // With a timeout of 10 seconds, the first try may take 20 and each later one 10.
    const found = await position({
      highAccuracy: isFirst,
      timeoutMs: millisecs('GeoLoc_Param_Timeout_Seconds', 10) * (isFirst ? 2 : 1),
      maximumAgeMs: millisecs('GeoLoc_Param_MaximumAge_Seconds', 0),
    });
    const cacheAge = AppModel.featureNumber('GeoLoc_Max_Cache_Age_Seconds', 60);
    // A position that is too old counts as none, and the punch's Location is left untouched.
    if (!isFresh(found.time, FormatOffsetDateTime(clock.now()), cacheAge)) return false;
    punch.get('Location').set(describePosition(found, block.StoreInfo));
    return true;
  } catch {
    return false; // the punch counts without a position too
  }
}

/**
 * Undefined means that there is nothing to tell. A found position matters only if it is marked
 * 'Non-Compliant'; a missing one only if the employee has agreed to the collection. Either alert
 * can be switched off, and the check box for that needs its own permission.
 */
function alertOf(punch: PunchModel, isLocated: boolean): Partial<PunchLocationOptions> | undefined {
  if (isLocated) {
    const isAway = punch.get('Location').get('LocationCompliance') === 'Non-Compliant';
    if (!isAway || !isAlertOn('ShowPXLocationComplianceAlert')) return undefined;
    const showCheckBox = UserModel.HasPermission('AllowDisableLocationComplianceAlert');
    return { showAsLocationComplianceAlert: true, showCheckBox };
  }
  const isAgreed = UserModel.get('Employee').GeoLocCollectionAllowedAndOptedIn();
  if (!isAgreed || !isAlertOn('ShowPXLocationServicesAlert')) return undefined;
  const showCheckBox = UserModel.HasPermission('AllowDisableLocationServicesAlert');
  return { showAsLocationServicesAlert: true, showCheckBox };
}

/** Records a punch; what is known of the location is told once an assignment. */
export async function punchWithAlert(block: LocatingBlock, type: Punch['Type'], time: Date) {
  const { punch, mayLocate } = makePunch(block, type, time);
  // Returns before the flag on the model is touched, so a later punch that may be located can
  // still raise the alert.
  if (!mayLocate) return recordNewPunch(block, punch);
  if (type === 'Stop') showLoadingPrompt();
  // locate turns a failed position into false instead of throwing, so the prompt of a Stop is
  // taken down in that case too.
  const options = alertOf(punch, await locate(punch, block));
  if (type === 'Stop') hideLoadingPrompt();
  const { model, StoreInfo } = block;
  const isTold = model.get('hasShownFirstLocationGatherAlert');
  // Set after isTold was read, and even if no alert was due: only the first punch that gets this
  // far can open the dialog. Silent, so no change event is raised.
  model.set('hasShownFirstLocationGatherAlert', true, { silent: true });
  const isRecorded = recordNewPunch(block, punch);
  if (options && !isTold) new PunchLocationDialog({ ...options, model: punch, StoreInfo }).show();
  // Recording began before the dialog opened; awaiting it only here keeps the dialog from waiting
  // for it.
  await isRecorded;
}
