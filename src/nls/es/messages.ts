import type { Translation } from '../localized-strings';
import { backEnd } from './back-end';
import { framework } from './framework';
import { mobile } from './mobile';
import { records } from './records';
import { timeAttendance } from './time-attendance';

export default {
  ...mobile,
  ...records,
  ...backEnd,
  ...timeAttendance,
  ...framework,
} satisfies Translation;
