/*
 * Flattens the language tables and compares them. The first translated table sets the keys, and
 * their order, for the others; English may hold further keys.
 */
import { availableLanguages, getLangResource } from './languages';
import en from './tables/en.json';

type Texts = Record<string, string>;

/** A table as one level: "subscription:ios_terms.privacy_policy" and its text. */
const flat = (table: object): Texts =>
  Object.fromEntries(
    Object.entries(table).flatMap(([key, value]) =>
      typeof value === 'string'
        ? [[key, value]]
        : Object.entries(flat(value)).map(([rest, text]) => [`${key}/${rest}`, text]),
    ),
  );

/**
 * Spaces go and names are sorted, so '{{ b }} {{a}}' gives '{{a}}', '{{b}}' and word order may
 * differ between languages. Repeated placeholders still count.
 */
const placeholders = (text = '') =>
  (text.match(/\{\{\s*\w+\s*\}\}/g) ?? []).map((name) => name.replace(/\s/g, '')).sort();

const english = flat(en);
const translated = availableLanguages.filter((language) => language !== 'en');

test('every language translates the same texts, with the placeholders of the English ones', async () => {
  // A language that has no loader becomes an empty table, which fails the key checks below.
  const tables = await Promise.all(translated.map(async (language) => flat((await getLangResource(language)) ?? {})));
  const keys = Object.keys(tables[0] ?? {});
  expect(keys).not.toEqual([]);
  tables.forEach((table, i) => {
    const language = translated[i];
    // The language sits on both sides so that a failure names it.
    expect({ language, keys: Object.keys(table) }).toEqual({ language, keys });
    for (const [key, text] of Object.entries(table)) {
      expect({ language, key, names: placeholders(text) }).toEqual({
        language,
        key,
        names: placeholders(english[key]),
      });
      expect(text.trim()).not.toBe('');
    }
  });
  // One list is enough here, since every table has matched it by now.
  expect(keys.filter((key) => !(key in english))).toEqual([]);
});
