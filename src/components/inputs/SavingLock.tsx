import { use } from 'react';
import { Platform, View, type ViewProps } from 'react-native';
import { SavingContext } from './savingContext';

/** Holds all of a form that can be changed, and keeps fingers and keys off it while it is being saved. */
export const SavingLock = (props: ViewProps) => <View {...props} {...(use(SavingContext) && LOCKED)} />;

/** React Native's types lack the browser's own. */
const LOCKED: object = Platform.OS === 'web' ? { inert: true } : { pointerEvents: 'none' };
