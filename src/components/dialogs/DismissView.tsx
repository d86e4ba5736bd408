import { createContext, type ReactNode, use } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { colors, spacing } from '../theme';

/** Set inside a centre modal: a second shade over the first is a lighter one. */
export const InsideModal = createContext(false);

interface DismissViewProps {
  enabled?: boolean;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The shade under a centre modal. A tap on it closes if enabled; keys and screen readers have other ways. */
export function DismissView({ enabled = false, onPress, style, children }: DismissViewProps) {
  const isSecond = use(InsideModal);
  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      onPress={enabled ? onPress : undefined}
      style={[StyleSheet.absoluteFill, styles.shade, isSecond && styles.second, style]}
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
    backgroundColor: colors.mediumShadow,
    cursor: 'auto',
  },
  second: { backgroundColor: colors.lightShadow },
});
