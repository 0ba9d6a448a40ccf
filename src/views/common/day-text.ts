import dayjs, { type ConfigType } from 'dayjs';
import { isApp } from '../../device/platform';
import { AppModel } from '../../models/app';
import { getdatepattern } from '../../services/date-pattern';

/** A phone writes dates as it is set up to, a browser as the firm does. */
export function dayText(date: ConfigType, dateStyle: 'short' | 'long') {
  const day = dayjs(date);
  if (isApp()) return day.toDate().toLocaleDateString(document.documentElement.lang, { dateStyle });
  return day.format(getdatepattern(AppModel.get(dateStyle === 'long' ? 'LongDatePattern' : 'ShortDatePattern')));
}
