import { use } from 'react';
import { Platform, View, type ViewProps } from 'react-native';
import { SavingContext } from './savingContext';

/** Holds all of a form that can be changed, and keeps fingers and keys off it while it is being saved. */
export const SavingLock = (props: ViewProps) => (
  // Phones would take the content out and put it back with each lock, and with it close the keyboard.
  <View collapsable={false} {...props} {...(use(SavingContext) && LOCKED)} />
);

/** React Native's types lack the browser's own. */
const LOCKED: object = Platform.OS === 'web' ? { inert: true } : { pointerEvents: 'none' };
