import { Platform } from 'react-native';
import { isRTL } from '../theme/direction';

/** For texts that begin where their line begins, whatever script they are in. Phones mirror "left" themselves. */
export const startAligned = { textAlign: Platform.OS === 'web' && isRTL ? 'right' : 'left' } as const;
