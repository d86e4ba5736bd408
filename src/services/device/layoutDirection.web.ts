import { getCurrentLocale, isRightToLeft } from '@/i18n/languages';
import { getDeviceLocale } from './deviceLocale';

const KEY = 'LAYOUT_LANGUAGE';
const FORCED_KEY = 'LAYOUT_DIRECTION';

/** Sets the direction that the next start lays the screens out in. */
export const keepLayoutDirection = (language: string): void => {
  try {
    localStorage.setItem(KEY, language);
    localStorage.removeItem(FORCED_KEY);
  } catch {
    // A browser without storage follows its own language.
  }
};

/** Every load of the page reads the language by itself. */
export async function followLanguage(_language: string, _beforeRestart: () => Promise<void>): Promise<void> {}

/** The same whatever the language is, until another one is chosen. */
export const forceRightToLeft = (rightToLeft: boolean): void => {
  try {
    localStorage.setItem(FORCED_KEY, rightToLeft ? 'rtl' : 'ltr');
  } catch {
    // As above.
  }
};

/** The stored state comes back too late for the first draw, so the page keeps its own note of the language. */
export const applyLayoutDirection = (): void => {
  const language = getCurrentLocale(readStored(KEY) ?? getDeviceLocale()[0]);
  document.documentElement.lang = language;
  document.documentElement.dir = readStored(FORCED_KEY) ?? (isRightToLeft(language) ? 'rtl' : 'ltr');
};

const readStored = (key: string): string | null => {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
};
