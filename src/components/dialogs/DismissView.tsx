import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useIsTopShade } from '../hosts/ModalLayer';
import { colors, spacing } from '../theme';
import { surface } from '../theme/surface';
import { useShadePress } from './useShadePress';

interface DismissViewProps {
  enabled?: boolean;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The shade under a centre modal. A tap on it closes if enabled; keys and screen readers have other ways. */
export function DismissView({ enabled = false, onPress, style, children }: DismissViewProps) {
  const isTop = useIsTopShade();
  return (
    <Pressable
      {...surface()}
      accessible={false}
      tabIndex={-1}
      onPress={useShadePress(enabled ? onPress : undefined)}
      style={[StyleSheet.absoluteFill, styles.shade, isTop && styles.dark, style]}
    >
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  shade: {
    alignItems: 'center',
    justifyContent: 'center',
    padding: spacing('lg'),
    cursor: 'auto',
  },
  dark: { backgroundColor: colors.mediumShadow },
});
