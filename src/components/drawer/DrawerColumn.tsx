import type { ReactNode } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '../theme';

interface DrawerColumnProps {
  width: number;
  color: ColorValue;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The drawer's content at full height. The white icons of the status bar keep their dark ground. */
export function DrawerColumn({ width, color, style, children }: DrawerColumnProps) {
  const { top } = useSafeAreaInsets();
  return (
    <View role="navigation" style={[{ width, backgroundColor: color }, style]}>
      {children}
      <View pointerEvents="none" style={[styles.statusBar, { height: top }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  statusBar: { position: 'absolute', top: 0, start: 0, end: 0, backgroundColor: colors.statusBar },
});
