import { Platform, StyleSheet } from 'react-native';
import { AppTheme, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';

export const rowStyles = StyleSheet.create({
  /** Around a small table. */
  box: { ...AppTheme.instructionContainer, paddingVertical: spacing('sm') },
  boxTitle: { ...AppTheme.row, gap: spacing('xs') },
  startColumn: { flex: 1, alignItems: 'flex-start' },
  middleColumn: { flex: 1, alignItems: 'center' },
  endColumn: { flex: 1, alignItems: 'flex-end' },
  // Phones mirror "right" themselves.
  endAligned: { textAlign: Platform.OS === 'web' && isRTL ? 'left' : 'right' },
});
