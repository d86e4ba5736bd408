import type { Resource, ResourceLanguage } from 'i18next';
import { initTranslations } from '@/i18n';
import { getCurrentLocale } from '@/i18n/languages';
import en from '@/i18n/tables/en.json';

export interface LanguageStart {
  deviceLocale: readonly [language: string, region: string];
  region: string;
  controlledLocale?: string;
  /** The language of the last run. */
  lastLocale?: string;
  setDeviceRegion: (region: string) => void;
  setTranslationLocale: (locale: string) => void;
  /** Lays the screens out as a new language wants it. */
  followLanguage: (language: string) => Promise<void>;
  loadTable: (language: string) => Promise<ResourceLanguage | undefined>;
  loadDates: (language: string) => Promise<void>;
}

/** Decides the language of this run and loads its texts. Nothing that fails here may keep the app from starting. */
export const startLanguage = async (start: LanguageStart): Promise<void> => {
  const [deviceLanguage, region] = start.deviceLocale;
  const language = getCurrentLocale(start.controlledLocale || deviceLanguage);
  if (region !== start.region) start.setDeviceRegion(region);
  if (language !== start.controlledLocale) start.setTranslationLocale(language);
  if (language !== start.lastLocale) await start.followLanguage(language).catch(() => undefined);

  const resources: Resource = { en };
  const table = language === 'en' ? undefined : await start.loadTable(language).catch(() => undefined);
  if (table) resources[language] = table;
  await start.loadDates(language).catch(() => undefined);
  await initTranslations(resources, language);
};
