import type { Translation } from '../localized-strings';

export const backEnd: Translation = {};
