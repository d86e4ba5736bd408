import { StyleSheet } from 'react-native';
import { AppTheme, spacing } from '@/components/theme';

export const formStyles = StyleSheet.create({
  end: { ...AppTheme.borderLightTop, marginTop: spacing('xl'), paddingTop: spacing('md') },
});
