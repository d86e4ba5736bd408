import { StyleSheet } from 'react-native';
import { spacing } from '@/components/theme';
import { staysInSight } from '@/components/theme/staysInSight';
import { CALENDAR_MAX_WIDTH } from './AppCalendar';

export const modalStyles = StyleSheet.create({
  box: { maxWidth: CALENDAR_MAX_WIDTH },
  footer: {
    ...staysInSight,
    paddingHorizontal: spacing('xl'),
    paddingTop: spacing('xs'),
    paddingBottom: spacing('lg'),
  },
});
