import { Platform } from 'react-native';
import { colors } from './colors';

// What only browsers can do is not in the toolkit's types.
const sticky: object = Platform.OS === 'web' ? { position: 'sticky', bottom: 0 } : {};

/** For the buttons at the end of a dialog: in a low window the rest scrolls away under them. */
export const staysInSight = { ...sticky, backgroundColor: colors.white };
