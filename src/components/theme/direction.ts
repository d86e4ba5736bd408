import { I18nManager } from 'react-native';

/** The interface runs right to left. Read once: a change of direction shows after a restart. */
export const isRTL = I18nManager.isRTL;
