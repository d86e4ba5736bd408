import { getLocales } from 'expo-localization';
import { readLocale } from './readLocale';

export const getDeviceLocale = (): [language: string, region: string] => {
  const [first] = getLocales();
  return readLocale([first.languageCode, first.regionCode].filter(Boolean).join('_'));
};
