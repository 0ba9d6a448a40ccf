import type { Dayjs } from 'dayjs';
import { withBreaks } from '../../lib/markup';
import type { SJAModel } from '../../models/assignment';
import { MINUTES_PER_HOUR } from '../../models/clock-time';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format, Time } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { SECONDS_PER_MINUTE, workSeconds } from './durations';

/** True when the work may stop: it has lasted as long as the job asks for, or the employee insists. */
export async function checkInstoreMinPercent(sja: SJAModel, startTime: Dayjs | null, now: Date) {
  const worked = Math.round(workSeconds(sja, startTime, now, true) / SECONDS_PER_MINUTE);
  const product = (sja.get('Duration') || 0) * (sja.get('JobInfo')?.get('InstoreMinPercent') || 0);
  const expected = Number(product.toFixed(6)); // 180 * 0.55 is a little over 99
  if (worked >= expected) return true;

  const texts = LocalizedStrings.MobileClient_Views;
  const question = format(
    texts.StartStopWorkTimeView_WorkDuration_BelowInStoreMin_Text,
    Math.floor(worked / MINUTES_PER_HOUR) % Time.HOUR_PER_DAY,
    worked % MINUTES_PER_HOUR,
    Math.floor(expected / MINUTES_PER_HOUR),
    Math.floor(expected % MINUTES_PER_HOUR),
  );
  const reminder = texts.StartStopWorkTimeView_WorkDuration_BelowInStoreMin_Reminder_Text;
  const text = sja.get('EmployeeInfo')?.get('IsExternal') ? question : `${question}\n\n${reminder}`;
  return MessageBox.confirm(texts.StartStopWorkTimeView_WorkDuration_BelowInStoreMin_Title, withBreaks(text));
}
