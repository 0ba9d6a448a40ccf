import { nothing, type TemplateResult } from 'lit-html';

/** How a punch, or a whole list of them, stands to the store. */
export type LocationIcon = 'punchwithlocation' | 'punchwithalert' | 'punchwithwarning' | 'punchwithoutlocation';

/** The picture with its colour, and its meaning as a text for screen readers. */
export const locationIcon = (_name: LocationIcon | undefined): TemplateResult | typeof nothing => nothing;
