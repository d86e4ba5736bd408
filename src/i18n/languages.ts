/*
 * Holds the supported language codes, narrows a code to one of them and loads a language's texts
 * on demand.
 */
import type { ResourceLanguage } from 'i18next';

export const availableLanguages = ['ar', 'de', 'en', 'es', 'fr', 'it', 'nb', 'pt', 'vi'] as const;
export type Language = (typeof availableLanguages)[number];

/**
 * Only exact matches count: 'pt' stays 'pt', while 'pt-BR' and undefined give 'en'.
 */
export const getCurrentLocale = (code: string | undefined): Language =>
  availableLanguages.find((language) => language === code) ?? 'en';

export const isRightToLeft = (code: string): boolean => code === 'ar';

/**
 * Wrapping each import in a function delays loading until that language is requested. A code
 * without an entry, 'en' included, resolves to undefined.
 */
const tables: Record<string, () => Promise<{ default: ResourceLanguage }>> = {
  ar: () => import('./tables/ar.json'),
  de: () => import('./tables/de.json'),
  es: () => import('./tables/es.json'),
  fr: () => import('./tables/fr.json'),
  it: () => import('./tables/it.json'),
  nb: () => import('./tables/nb.json'),
  pt: () => import('./tables/pt.json'),
  vi: () => import('./tables/vi.json'),
};

/** Loads the texts of a language besides English, which is always there. */
export const getLangResource = async (code: string): Promise<ResourceLanguage | undefined> =>
  (await tables[code]?.())?.default;
