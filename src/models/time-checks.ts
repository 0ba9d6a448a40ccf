import dayjs from 'dayjs';
import { escapeMarkup } from '../lib/markup';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import { AppModel } from './app';
import { isOffGrid, isTooFarAhead, placePeriod } from './clock-time';
import type { timeBase } from './time';
import { foundErrors } from './validation-message';

/** What every record with a day, a begin and an end has to keep to. */
export function checkTimes(time: timeBase, now: Date) {
  const { Strings_Time: texts, MobileClient_Views: views } = LocalizedStrings;
  const interval = AppModel.get('TimeInterval');
  const { BeginDate, BeginTime, EndTime, Type, Drove, Activity } = time.attributes;
  const mayTakeNoTime = Type === 'Travel' && Drove;
  const hasTimes = BeginTime && EndTime;

  return foundErrors('Time', [
    [!BeginDate, texts.Validate_ValidBeginDate],
    [!BeginTime, texts.Validate_ValidBeginTime],
    [isOffGrid(BeginTime, interval), format(views.CallreportViewValidate_BeginTimeViolatesTimeInterval, interval)],
    [!EndTime, texts.Validate_ValidEndTime],
    [isOffGrid(EndTime, interval), format(views.CallreportViewValidate_EndTimeViolatesTimeInterval, interval)],
    [
      hasTimes && !mayTakeNoTime && dayjs(BeginTime).isSame(EndTime, 'minute'),
      format(views.CallreportViewValidate_ActivityDuration, escapeMarkup(Activity)),
    ],
    [
      hasTimes && BeginDate && isTooFarAhead(placePeriod(BeginDate, BeginTime, EndTime), now),
      time.savingPartiallyCompletedTime
        ? texts.Validate_ParitallyCompletedTimeErrorText
        : texts.Validate_CompletedTimeErrorText,
    ],
  ]);
}
