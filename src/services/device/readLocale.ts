import { countries } from '@/domain/regions/countries';

const isSupportedRegion = (code: string) => countries.some((region) => region.alpha2 === code.toLowerCase());

/** Splits an identifier such as "de_AT"; regions that no company can choose count as "US". */
export const readLocale = (identifier: string): [language: string, region: string] => {
  const [language = 'en', region] = identifier.split('_');
  return [language, region && isSupportedRegion(region) ? region.toUpperCase() : 'US'];
};
