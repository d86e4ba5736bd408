import { Platform } from 'react-native';

/** Tells screen readers that a button is the chosen one. Browsers know no selected buttons, phones no pressed ones. */
export const chosenState = (chosen: boolean): object =>
  Platform.OS === 'web' ? { 'aria-pressed': chosen } : { 'aria-selected': chosen };
