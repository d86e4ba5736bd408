import { I18nManager } from 'react-native';
import { isRightToLeft } from '@/i18n/languages';

/** Sets the direction that the next start lays the screens out in. */
export const keepLayoutDirection = (language: string): void => forceRightToLeft(isRightToLeft(language));

/** The same whatever the language is, until another one is chosen. */
export const forceRightToLeft = (rightToLeft: boolean): void => {
  I18nManager.allowRTL(rightToLeft);
  I18nManager.forceRTL(rightToLeft);
};
