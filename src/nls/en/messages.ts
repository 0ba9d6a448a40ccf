import { backEnd } from './back-end';
import { framework } from './framework';
import { mobile } from './mobile';
import { records } from './records';
import { timeAttendance } from './time-attendance';

const english = { ...mobile, ...records, ...backEnd, ...timeAttendance, ...framework };

export type English = typeof english;
export default english;
