import { type ColorValue, Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { isRTL } from '../theme/direction';
import { SvgIcon, SvgIds } from '../icons/Icon';
import { iconLabel } from '../icons/iconLabels';
import { surface } from '../theme/surface';
import { AppTheme, colors } from '../theme';

interface AppHeaderBackButtonProps {
  /** The arrow's. */
  headerColor?: ColorValue;
  /** In place of going back one screen. */
  onBack?: () => void;
  navigation?: { goBack: () => void };
  /** The diameter. */
  size?: number;
  containerStyle?: StyleProp<ViewStyle>;
}

/** A round back button for screens that draw their own header. */
export function AppHeaderBackButton(props: AppHeaderBackButtonProps) {
  const { headerColor = colors.white, onBack, navigation, size = 35, containerStyle } = props;
  return (
    <Pressable
      {...surface({ slop: 'large' })}
      role="button"
      accessibilityLabel={iconLabel(SvgIds.iosBack)}
      hitSlop={AppTheme.hitSlopLarge}
      onPress={() => (onBack ? onBack() : navigation?.goBack())}
      style={[styles.disc, { width: size, height: size, borderRadius: size / 2 }, containerStyle]}
    >
      <SvgIcon id={SvgIds.arrowLeft} size={size - 8} tint={headerColor} style={isRTL && styles.mirrored} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  disc: { alignItems: 'center', justifyContent: 'center', marginHorizontal: 10, backgroundColor: colors.header },
  mirrored: { transform: [{ scaleX: -1 }] },
});
