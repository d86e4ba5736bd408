import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';

/** The white band under a screen's header, which stays while folders or files scroll below it. */
export function ToolbarSheet({ children }: { children: ReactNode }) {
  const { webLayout } = useDimensions();
  return <View style={[AppTheme.row, AppTheme.shadowBelow, styles.sheet, webLayout && styles.wide]}>{children}</View>;
}

const styles = StyleSheet.create({
  sheet: {
    zIndex: 1,
    gap: spacing('sm'),
    paddingHorizontal: spacing('lg'),
    paddingVertical: spacing('md'),
    backgroundColor: colors.white,
  },
  wide: { paddingHorizontal: spacing('xl') },
});
