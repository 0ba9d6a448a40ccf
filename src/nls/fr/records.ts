import type { Translation } from '../localized-strings';

export const records: Translation = {};
