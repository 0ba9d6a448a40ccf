import type { Translation } from '../localized-strings';

export const mobile: Translation = {};
