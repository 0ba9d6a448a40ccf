import dayjs from 'dayjs';
import type { English } from './en/messages';

/** Sections of texts; any text may be missing from a translation, and then shows in English. */
export type Translation = { [Section in keyof English]?: { [Key in keyof English[Section]]?: string } };
export type Texts = { readonly [Section in keyof English]: { readonly [Key in keyof English[Section]]: string } };

/** The texts of this run's language; start-up fills it before anything is drawn. */
export const LocalizedStrings = {} as Texts;

/** The section about work, travel and absence, which most pages need. */
export const timeTexts = () => LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];

interface Language {
  texts(): Promise<{ default: Translation }>;
  /** The names of days and months. */
  dates(): Promise<unknown>;
}

/** All beside English. */
const languages: Record<string, Language | undefined> = {
  fr: { texts: () => import('./fr/messages'), dates: () => import('dayjs/locale/fr') },
  es: { texts: () => import('./es/messages'), dates: () => import('dayjs/locale/es') },
};

const languageOf = (tag: string) => tag.split(/[-_]/)[0].toLowerCase();

/** Loads the texts for a language tag such as "fr-CA". */
export async function loadLocalizedStrings(tag: string) {
  const [english, translation] = await Promise.all([import('./en/messages'), languages[languageOf(tag)]?.texts()]);
  const translated: Record<string, Record<string, string> | undefined> = { ...translation?.default };
  const sections = Object.entries(english.default).map(([section, texts]) => [
    section,
    { ...texts, ...translated[section] },
  ]);
  Object.assign(LocalizedStrings, Object.fromEntries(sections));
}

/** Writes dates in the language of such a tag. */
export async function setDateLanguage(tag: string) {
  const language = languageOf(tag);
  await languages[language]?.dates();
  dayjs.locale(language);
}

/** A text whose section or key is only known at run time; "" when there is none. */
export function textOf(section: string, key: string) {
  return (LocalizedStrings as Record<string, Record<string, string> | undefined>)[section]?.[key] ?? '';
}
