import type { Translation } from '../localized-strings';

export const timeAttendance: Translation = {};
