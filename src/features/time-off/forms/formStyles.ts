import { StyleSheet } from 'react-native';
import { AppTheme, colors, spacing } from '@/components/theme';

export const formStyles = StyleSheet.create({
  column: { gap: spacing('md') },
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('lg') },
  /** A field of a pair. On the smallest phones they stand one under the other, so that no date is cut. */
  half: { flexGrow: 1, flexBasis: 130 },
  pills: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing('sm') },
  box: { ...AppTheme.instructionContainer, gap: spacing('sm'), padding: spacing('lg') },
  rule: { height: 1, backgroundColor: colors.borderLight },
  apart: { marginTop: spacing('sm') },
});
