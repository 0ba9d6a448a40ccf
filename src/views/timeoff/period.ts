import dayjs from 'dayjs';
import { sameKey } from '../../lib/address';
import { minutesOfDay } from '../../models/clock-time';
import type { BlackoutModel, PeriodBoxes } from '../../models/time-off';
import { foundErrors } from '../../models/validation-message';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { FormatDate, FormatOffsetDateTime, FormatSystemDate, FormatTime, format, MinDate } from '../../services/format';

const DAYS_A_WEEK = 7;

/** Saturday, 7, is followed by Sunday, 1; a day that is not chosen stays so. */
const moveWeekday = (day: number | string | null, days: 1 | -1) =>
  day ? ((Number(day) - 1 + days + DAYS_A_WEEK) % DAYS_A_WEEK) + 1 : null;

const toDate = (text: string | null) => dayjs(text || null);
const isMidnight = (time: string | null) => Boolean(time) && FormatTime(time) === FormatTime(MinDate);

const isStored = (blackout: BlackoutModel) => Number(blackout.id) > 0;

export const boxesOf = (blackout: BlackoutModel) => blackout.get('boxes') ?? { isAllDay: false };

/** Those of a team or of the whole firm are not for one employee to change. */
export function isReadOnly(blackout: BlackoutModel) {
  const { EmployeeNo, TeamNo, CompanyNo } = blackout.attributes;
  return !EmployeeNo && Boolean(TeamNo || CompanyNo);
}

function readBoxes(blackout: BlackoutModel): PeriodBoxes {
  const { BeginTime, EndTime, BeginDay, EndDay, chkallDay } = blackout.attributes;
  if (!isStored(blackout)) return { isAllDay: chkallDay === true };
  const hasNoTimes = !BeginTime && !EndTime;
  const isAllDay = chkallDay !== false && (hasNoTimes || (isMidnight(BeginTime ?? '') && isMidnight(EndTime ?? '')));
  return BeginDay && EndDay ? { isAllDay, isRecurring: true } : { isAllDay };
}

/** People read the last day, where the web service keeps the day after it. Nothing happens the second time. */
export function toShownForm(blackout: BlackoutModel) {
  if (blackout.has('boxes')) return;
  const boxes = readBoxes(blackout);
  const { EndDate = null, EndDay = null } = blackout.attributes;
  const lastDay = toDate(EndDate).subtract(1, 'day');
  const isMoved = isStored(blackout) && boxes.isAllDay;
  blackout.set(
    {
      boxes,
      ...(isMoved && lastDay.isValid() && { EndDate: FormatOffsetDateTime(lastDay) }),
      ...(isMoved && boxes.isRecurring && { EndDay: moveWeekday(EndDay, -1) }),
    },
    { silent: true, received: true },
  );
}

const isOneDate = ({ attributes: { BeginDate = null, EndDate = null } }: BlackoutModel) =>
  toDate(BeginDate).isSame(toDate(EndDate), 'day');

/** A copy as the web service keeps it; the page's own goes on as shown. */
export function toStoredForm(blackout: BlackoutModel) {
  const { isAllDay, isRecurring } = boxesOf(blackout);
  const { EndDate = null, EndDay = null, EndTime = null } = blackout.attributes;
  const copy = blackout.clone().unset('boxes');
  if (isRecurring)
    return isAllDay ? copy.set({ EndDay: moveWeekday(EndDay, 1), BeginDate: null, EndDate: null }) : copy;
  copy.set({ BeginDay: null, EndDay: null });
  const isUntilMidnight = isOneDate(blackout) && isMidnight(EndTime); // the one after the day, which begins the next
  return isAllDay || isUntilMidnight ? copy.set('EndDate', FormatSystemDate(toDate(EndDate).add(1, 'day'))) : copy;
}

/**
 * From midnight to midnight and in whole days it is the same time, so the end moves by the day that is between them.
 * A last day that does not end at its first minute is one of the whole days.
 */
export function switchAllDay(blackout: BlackoutModel, isAllDay: boolean) {
  const boxes = boxesOf(blackout);
  const { EndDate = null, EndTime = null, BeginDay, EndDay = null } = blackout.attributes;
  const days = isAllDay ? -1 : 1;
  const end = toDate(EndDate);
  const isLastDay = isAllDay && (!isMidnight(EndTime) || isOneDate(blackout));
  const isOneWeekday = isAllDay && !isMidnight(EndTime) && sameKey(BeginDay, EndDay);
  const midnight = FormatDate(MinDate);
  blackout.set({
    boxes: { ...boxes, isAllDay },
    chkallDay: isAllDay,
    BeginTime: midnight,
    EndTime: midnight,
    ...(end.isValid() && { EndDate: FormatDate(isLastDay ? end : end.add(days, 'day')) }),
    ...(boxes.isRecurring && { EndDay: isOneWeekday ? EndDay : moveWeekday(EndDay, days) }),
  });
}

/** What the user has still to fill in or, since no calendar would show it, to put in order. */
export function findMissing(blackout: BlackoutModel) {
  const texts = timeTexts();
  const { isAllDay, isRecurring } = boxesOf(blackout);
  const { BeginDate, EndDate, BeginTime, EndTime, BeginDay, EndDay } = blackout.attributes;
  const { Literal_msgFromDateLaterThanToDate: order } = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  const endMinutes = minutesOfDay(EndTime || null); // 0 is the midnight after that day
  const isTimeReversed = isOneDate(blackout) && endMinutes > 0 && endMinutes < minutesOfDay(BeginTime || null);
  return foundErrors('TimeOff', [
    [isRecurring && !BeginDay, texts.dlg_BlackOut_msgStartDayMissingWithRecurring_ValidationText],
    [isRecurring && !EndDay, texts.dlg_BlackOut_msgEndDayMissingWithRecurring_ValidationText],
    [!isRecurring && !BeginDate, texts.dlg_BlackOut_msgStartDayMissing_ValidationText],
    [!isRecurring && !EndDate, texts.dlg_BlackOut_msgEndDayMissing_ValidationText],
    [
      !isRecurring && toDate(EndDate ?? null).isBefore(toDate(BeginDate ?? null), 'day'),
      format(order, texts.dlg_BlackOut_lblEndDateContent, texts.dlg_BlackOut_lblStartDateContent),
    ],
    [!isAllDay && !BeginTime, texts.dlg_BlackOut_msgStartTimeMissing_ValidationText],
    [!isAllDay && !EndTime, texts.dlg_BlackOut_msgEndTimeMissing_ValidationText],
    [
      !isAllDay && !isRecurring && isTimeReversed,
      format(order, texts.dlg_BlackOut_lblEndTimeContent, texts.dlg_BlackOut_lblStartTimeContent),
    ],
  ]);
}
