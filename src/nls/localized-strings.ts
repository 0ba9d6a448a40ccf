import type { English } from './en/messages';

/** Sections of texts; any text may be missing from a translation, and then shows in English. */
export type Translation = { [Section in keyof English]?: { [Key in keyof English[Section]]?: string } };
export type Texts = { readonly [Section in keyof English]: { readonly [Key in keyof English[Section]]: string } };

/** The texts of this run's language; start-up fills it before anything is drawn. */
export const LocalizedStrings = {} as Texts;

const translations: Record<string, () => Promise<{ default: Translation }>> = {
  fr: () => import('./fr/messages'),
  es: () => import('./es/messages'),
};

/** Loads the texts for a language tag such as "fr-CA". */
export async function loadLocalizedStrings(tag: string) {
  const language = tag.split(/[-_]/)[0].toLowerCase();
  const [english, translation] = await Promise.all([import('./en/messages'), translations[language]?.()]);
  const translated: Record<string, Record<string, string> | undefined> = { ...translation?.default };
  const sections = Object.entries(english.default).map(([section, texts]) => [
    section,
    { ...texts, ...translated[section] },
  ]);
  Object.assign(LocalizedStrings, Object.fromEntries(sections));
}

/** A text whose section or key is only known at run time; "" when there is none. */
export function textOf(section: string, key: string) {
  return (LocalizedStrings as Record<string, Record<string, string> | undefined>)[section]?.[key] ?? '';
}
