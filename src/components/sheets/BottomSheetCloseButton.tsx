import type { StyleProp, ViewStyle } from 'react-native';
import { StyleSheet } from 'react-native';
import { PressSurface } from '../surfaces/PressSurface';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';

interface BottomSheetCloseButtonProps {
  title: string;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The bar under a sheet's card. */
export function BottomSheetCloseButton({ title, onPress, style }: BottomSheetCloseButtonProps) {
  return (
    <PressSurface onPress={onPress} pressedStyle={styles.pressed} style={[AppTheme.innerModal, styles.bar, style]}>
      <Text style={[AppTheme.titleLarge, AppTheme.centerText, styles.title]}>{title}</Text>
    </PressSurface>
  );
}

const styles = StyleSheet.create({
  bar: { width: '100%', marginTop: spacing('lg'), padding: spacing('lg') },
  pressed: { opacity: 0.95 },
  title: { color: colors.highlight },
});
