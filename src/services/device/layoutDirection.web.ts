import { getCurrentLocale, isRightToLeft } from '@/i18n/languages';
import { getDeviceLocale } from './deviceLocale';

const KEY = 'LAYOUT_LANGUAGE';

/** Sets the direction that the next start lays the screens out in. */
export const keepLayoutDirection = (language: string): void => {
  try {
    localStorage.setItem(KEY, language);
  } catch {
    // A browser without storage follows its own language.
  }
};

/** The stored state comes back too late for the first draw, so the page keeps its own note of the language. */
export const applyLayoutDirection = (): void => {
  const language = getCurrentLocale(storedLanguage() ?? getDeviceLocale()[0]);
  document.documentElement.lang = language;
  document.documentElement.dir = isRightToLeft(language) ? 'rtl' : 'ltr';
};

const storedLanguage = (): string | null => {
  try {
    return localStorage.getItem(KEY);
  } catch {
    return null;
  }
};
