import { Platform, StyleSheet } from 'react-native';
import { colors, spacing } from '@/components/theme';
import { CALENDAR_MAX_WIDTH } from './AppCalendar';

// What only browsers can do is not in the toolkit's types.
const sticky: object = Platform.OS === 'web' ? { position: 'sticky', bottom: 0 } : {};

/** For the buttons under a picker: in a low window the rest scrolls away under them. */
export const staysInSight = { ...sticky, backgroundColor: colors.white };

export const modalStyles = StyleSheet.create({
  box: { maxWidth: CALENDAR_MAX_WIDTH },
  footer: {
    ...staysInSight,
    paddingHorizontal: spacing('xl'),
    paddingTop: spacing('xs'),
    paddingBottom: spacing('lg'),
  },
});
