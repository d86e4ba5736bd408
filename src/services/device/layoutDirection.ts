import { reloadAppAsync } from 'expo';
import { I18nManager } from 'react-native';
import { isRightToLeft } from '@/i18n/languages';

/** Sets the direction that the next start lays the screens out in. */
export const keepLayoutDirection = (language: string): void => forceRightToLeft(isRightToLeft(language));

/** In a new language the direction may be the wrong one, which only another start changes. */
export async function followLanguage(language: string, beforeRestart: () => Promise<void>): Promise<void> {
  keepLayoutDirection(language);
  if (I18nManager.isRTL === isRightToLeft(language)) return;
  await beforeRestart();
  await reloadAppAsync();
}

/** The same whatever the language is, until another one is chosen. */
export const forceRightToLeft = (rightToLeft: boolean): void => {
  I18nManager.allowRTL(rightToLeft);
  I18nManager.forceRTL(rightToLeft);
};
