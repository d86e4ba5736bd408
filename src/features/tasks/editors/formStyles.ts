import { StyleSheet } from 'react-native';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';

export const formStyles = StyleSheet.create({
  form: {
    flexGrow: 1,
    gap: spacing('xl'),
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingTop: spacing('xs'),
    paddingBottom: spacing('xl'),
  },
  end: { ...AppTheme.borderLightTop, marginTop: 'auto', marginBottom: -spacing('md'), paddingTop: spacing('md') },
});
