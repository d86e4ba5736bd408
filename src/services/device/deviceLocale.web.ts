import { readLocale } from './readLocale';

export const getDeviceLocale = (): [language: string, region: string] => {
  const language = navigator.languages?.[0] ?? navigator.language;
  return readLocale((language || 'en_US').replace('-', '_'));
};
