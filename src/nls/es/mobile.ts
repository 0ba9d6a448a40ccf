import type { Translation } from '../localized-strings';

/** Spanish readers see the client's own pages in English; only checks and labels it shares are translated. */
export const mobile: Translation = {};
