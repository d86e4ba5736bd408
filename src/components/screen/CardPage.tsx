import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardScrollView } from '../keyboard/KeyboardScrollView';
import { AppTheme, spacing } from '../theme';
import { useDimensions } from '../theme/useDimensions';

/** A white page of one column; in the wide layout a card in the middle of the window. */
export function CardPage({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const { webLayout } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  return (
    <KeyboardScrollView
      style={webLayout ? AppTheme.screenContainer : AppTheme.container}
      contentContainerStyle={[webLayout && styles.wide, { paddingBottom: bottom + spacing('xl') }]}
    >
      <View style={[AppTheme.sectionContainer, webLayout && [AppTheme.card, styles.card], style]}>{children}</View>
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({ wide: { paddingTop: spacing('xl') }, card: { overflow: 'hidden' } });
