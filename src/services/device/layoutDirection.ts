import { I18nManager } from 'react-native';
import { isRightToLeft } from '@/i18n/languages';

/** Sets the direction that the next start lays the screens out in. */
export const keepLayoutDirection = (language: string): void => {
  const rightToLeft = isRightToLeft(language);
  I18nManager.allowRTL(rightToLeft);
  I18nManager.forceRTL(rightToLeft);
};
