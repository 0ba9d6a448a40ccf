import { backEnd } from './back-end';
import { framework } from './framework';
import { mobile } from './mobile';
import { records } from './records';

const english = { ...mobile, ...records, ...backEnd, ...framework };

export type English = typeof english;
export default english;
