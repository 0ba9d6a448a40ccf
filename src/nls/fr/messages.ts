import type { Translation } from '../localized-strings';
import { backEnd } from './back-end';
import { framework } from './framework';
import { mobile } from './mobile';
import { records } from './records';

export default { ...mobile, ...records, ...backEnd, ...framework } satisfies Translation;
