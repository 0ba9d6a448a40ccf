import dayjs from 'dayjs';
import { toPlain } from '../lib/plain';
import type { SJAModel } from './assignment';
import { placeTime } from './clock-time';
import type { Punch, PunchModel, TimeLocation } from './punch';

/** A matched punch, also as plain data; "" until a matching was made, null when it found none. */
export type PunchReference = PunchModel | object | null | '';

/** The firm's names for the two colours; the pages draw the pins themselves. */
const GREEN_PIN = 'css/images/GreenPushPin.png';
const RED_PIN = 'css/images/RedPushPin.png';
const PINS: Partial<Record<string, string>> = { Compliant: GREEN_PIN, Unknown: RED_PIN, 'Non-Compliant': RED_PIN };

/** The icon that tells whether a time was punched at the store. */
export function pushPinOf(punch: PunchReference | undefined) {
  if (punch === '') return '';
  if (!punch) return RED_PIN;
  const { Location } = toPlain(punch) as { Location?: Partial<TimeLocation> };
  return PINS[Location?.LocationCompliance ?? ''] ?? '';
}

const WORK_PINS_OFF = { WorkBeginTimePushPin: '', WorkEndTimePushPin: '' };

/** By the clock: only the punch tells by its offset which of autumn's two hours it is from. */
const keyOf = (time: string, type: Punch['Type'], cause: Punch['Cause']) => [placeTime(time, time), type, cause].join();

/**
 * Whether a meal break began or ended with a punch in that minute. One that the web service refused is gone, but a time
 * with seconds was taken by its button, since nobody types them.
 */
export function isPunchedBreak(sja: SJAModel, time?: string | null) {
  if (!time) return false;
  if (dayjs(time).second()) return true;
  const minute = placeTime(time, time);
  return (sja.get('Punches')?.models ?? []).some(punch => {
    const punched = punch.get('Cause')?.includes('Meal Break') && punch.get('Location')?.get('ClientDateTime');
    return punched && placeTime(punched, punched) === minute;
  });
}

/** Finds the punch of each begin and end, by cause and minute, and names the icons of the work's own two. */
export function matchPunches(sja: SJAModel) {
  const punches = sja.get('Punches')?.models ?? [];
  if (!punches.some(punch => punch.get('Location')?.get('OptedIn') === true)) {
    sja.set({ WorkBeginTimePunch: null, WorkEndTimePunch: null });
    return WORK_PINS_OFF;
  }

  const byMinute = new Map<string, PunchModel>();
  for (const punch of punches) {
    const time = punch.get('Location')?.get('ClientDateTime');
    if (time) byMinute.set(keyOf(time, punch.get('Type'), punch.get('Cause')), punch);
  }
  const find = (time: string | null, type: Punch['Type'], cause: Punch['Cause']) =>
    (time && byMinute.get(keyOf(time, type, cause))) || null;

  for (const each of sja.get('BreakTimes') ?? []) {
    each.set({
      BreakBeginTimePunch: find(each.get('BeginTime'), 'Stop', 'Begin Meal Break Punch'),
      BreakEndTimePunch: find(each.get('EndTime'), 'Start', 'End Meal Break Punch'),
    });
  }
  const WorkBeginTimePunch = find(sja.get('BeginTime'), 'Start', 'Start Work Punch');
  const WorkEndTimePunch = find(sja.get('EndTime'), 'Stop', 'Stop Work Punch');
  sja.set({ WorkBeginTimePunch, WorkEndTimePunch });
  return { WorkBeginTimePushPin: pushPinOf(WorkBeginTimePunch), WorkEndTimePushPin: pushPinOf(WorkEndTimePunch) };
}
