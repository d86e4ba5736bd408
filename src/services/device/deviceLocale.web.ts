import { readLocale } from './readLocale';

export const getDeviceLocale = (): [language: string, region: string] => {
  const language = navigator.languages?.[0] ?? navigator.language;
  if (!isLanguage(language)) return readLocale('en_US');
  // Some browsers tell no region: who speaks German is in Germany rather than in the United States.
  const region = language.includes('-') ? undefined : new Intl.Locale(language).maximize().region;
  return readLocale(region ? `${language}_${region}` : language.replace('-', '_'));
};

/** A system without one calls it "C". */
function isLanguage(name: string | undefined): name is string {
  try {
    return Boolean(name && new Intl.Locale(name));
  } catch {
    return false;
  }
}
