import { StyleSheet } from 'react-native';
import { AppTheme, colors, spacing } from '@/components/theme';

export const formStyles = StyleSheet.create({
  column: { gap: spacing('md') },
  pair: { flexDirection: 'row', gap: spacing('lg') },
  pills: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing('sm') },
  box: { ...AppTheme.instructionContainer, gap: spacing('sm'), padding: spacing('lg') },
  rule: { height: 1, backgroundColor: colors.borderLight },
  apart: { marginTop: spacing('sm') },
});
