import { createContext, use } from 'react';
import { Platform } from 'react-native';

/** True while the form around is being saved: it takes no changes then, which would be lost when it closes. */
export const SavingContext = createContext(false);

/** Props for the view around all that can be changed. */
export const useSavingLock = (): object => (use(SavingContext) ? LOCKED : {});

/** React Native's types lack the browser's own. */
const LOCKED = Platform.OS === 'web' ? { inert: true } : { pointerEvents: 'none' };
