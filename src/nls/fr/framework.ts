import type { Translation } from '../localized-strings';

export const framework: Translation = {};
