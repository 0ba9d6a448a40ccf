import dayjs from 'dayjs';
import { clock } from '../../lib/clock';
import { AppModel } from '../../models/app';
import type { PunchModel } from '../../models/punch';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { LocationAlertDialog, locationFailureTexts } from './location-alert';
import type { LocationFailure } from './punch-location';

const DEFAULT_RETRY_SECONDS = 300;

/** Says why a punch has no position, and offers another try while that still means something. */
export async function isRetryWanted(punch: PunchModel, failure: LocationFailure) {
  const age = dayjs(clock.now()).diff(punch.get('Location').get('ClientDateTime'), 'second');
  if (age > AppModel.featureNumber('GeoLoc_Retry_Allowed_Seconds', DEFAULT_RETRY_SECONDS)) {
    const { header, pastTense } = locationFailureTexts(failure);
    await MessageBox.tell(header, pastTense);
    return false;
  }
  const dialog = new LocationAlertDialog({ mode: failure });
  dialog.show();
  return (await dialog.finished) === 'Retry';
}

function explanationOf(punch: PunchModel | null) {
  const texts = LocalizedStrings.MobileClient_Views;
  if (!punch) {
    return [
      texts.StartStopWorkTimeView_CauseManuallyEdited_Title,
      texts.StartStopWorkTimeView_CauseManuallyEdited_Text,
    ];
  }
  const { type, value } = punch.getLocationAlert();
  if (!type) return undefined;
  if (value === 'InvalidStore') {
    return [texts.StartStopWorkTimeView_CauseStoreLocation_Title, texts.PunchLocationView_MissingStoreLocation];
  }
  if (value === 'NotOptedIn') {
    return [texts.StartStopWorkTimeView_CauseNotOptedIn_Title, texts.StartStopWorkTimeView_CauseNotOptedIn_Text];
  }
  const isCompliant = punch.get('Location').get('LocationCompliance') === 'Compliant';
  const title = isCompliant
    ? texts.StartStopWorkTimeView_CauseCompliant_Title
    : texts.StartStopWorkTimeView_CauseTooFarFromStore_Title;
  return [title, format(texts.PunchLocationView_SelfAndStoreLocation, value)];
}

/** Tells what is known of where a punch was made; null stands for a time that was typed in. */
export async function explainLocation(punch: PunchModel | null) {
  const explanation = explanationOf(punch);
  if (explanation) await MessageBox.tell(explanation[0], explanation[1]);
}
