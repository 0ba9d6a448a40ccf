import { describe, expect, test } from 'vitest';
import english from './en/messages';
import spanish from './es/messages';
import french from './fr/messages';
import { LocalizedStrings, loadLocalizedStrings, textOf } from './localized-strings';

type Table = Record<string, Record<string, string>>;

/** What callers and pages rely on in a text, whatever its language. */
const fixedParts = (text: string) => ({
  placeholders: text.match(/\{\d+\}/g),
  tags: text.match(/<[^>]+>/g),
});

describe.each<[string, object]>([
  ['French', french],
  ['Spanish', spanish],
])('%s', (_language, translation) => {
  const texts = Object.entries(translation as Table).flatMap(([section, keys]) =>
    Object.entries(keys).map(([key, text]) => ({
      name: `${section} ${key}`,
      text,
      original: (english as Table)[section]?.[key],
    })),
  );

  test('translates only texts that exist in English', () => {
    expect(texts.filter(({ original }) => original === undefined).map(({ name }) => name)).toEqual([]);
  });

  test('translates every sentence', () => {
    const own = translation as Table;
    const untranslated = Object.entries(english as Table).flatMap(([section, keys]) =>
      Object.entries(keys)
        .filter(([key, text]) => /[a-z]+ [a-z]+ [a-z]+/i.test(text) && (own[section]?.[key] ?? text) === text)
        .map(([key]) => `${section} ${key}`),
    );
    expect(untranslated).toEqual([]);
  });

  test('keeps placeholders and markup', () => {
    const parts = (pick: 'text' | 'original') =>
      Object.fromEntries(texts.map(entry => [entry.name, fixedParts(entry[pick])]));
    expect(parts('text')).toEqual(parts('original'));
  });

  test('keeps the blanks that part a text from what follows it', () => {
    const joined = texts.filter(({ text, original }) => original.endsWith(' ') && !text.endsWith(' '));
    expect(joined.map(({ name }) => name)).toEqual([]);
  });
});

test.each([
  ['fr-CA', 'Oui', 'Veuillez entrer une ville.'],
  ['fr', 'Oui', 'Veuillez entrer une ville.'],
  ['es-MX', 'Sí', 'Por favor ingrese una ciudad.'],
  ['en-GB', 'Yes', 'Please enter a City.'],
  ['de-DE', 'Yes', 'Please enter a City.'],
])('%s shows its own texts, and English where it has none', async (tag, yes, city) => {
  await loadLocalizedStrings(tag);
  expect(LocalizedStrings.MobileClient_Literals.Yes).toBe(yes);
  expect(textOf('Strings_Address', 'Address_Validate_City')).toBe(city);
  expect(LocalizedStrings.MobileClient_Literals.OK).toBe('OK');
});

test('a text that no table holds is empty', () => {
  expect(textOf('MobileClient_Views', 'Nothing')).toBe('');
  expect(textOf('Nothing', 'Nothing')).toBe('');
});
