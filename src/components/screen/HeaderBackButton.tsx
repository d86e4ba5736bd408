import { type ColorValue, Platform, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { isRTL } from '../theme/direction';
import { SvgIcon, SvgIds } from '../icons/Icon';
import { iconLabel } from '../icons/iconLabels';
import { PressSurface } from '../surfaces/PressSurface';
import { colors } from '../theme';

interface HeaderBackButtonProps {
  headerColor?: ColorValue;
  onPress?: () => void;
  /** Over the arrow's own margins. */
  style?: StyleProp<ViewStyle>;
}

/** The platform's back arrow as a button. */
export const HeaderBackButton = ({ headerColor, onPress, style }: HeaderBackButtonProps) => (
  <PressSurface
    slop="large"
    accessibilityLabel={iconLabel(SvgIds.iosBack)}
    onPress={onPress}
    hoverStyle={styles.hover}
    pressedStyle={styles.pressed}
    style={styles.button}
  >
    <HeaderBackIcon color={headerColor} style={style} />
  </PressSurface>
);

interface HeaderBackIconProps {
  color?: ColorValue;
  size?: number;
  style?: StyleProp<ViewStyle>;
}

const isIOS = Platform.OS === 'ios';

export const HeaderBackIcon = ({
  color = colors.white,
  size = Platform.OS === 'android' ? 24 : 31,
  style,
}: HeaderBackIconProps) => (
  <SvgIcon
    id={isIOS ? SvgIds.iosBack : SvgIds.androidBack}
    size={size}
    tint={color}
    style={[isIOS ? styles.iosIcon : styles.icon, isRTL && styles.mirrored, style]}
  />
);

const styles = StyleSheet.create({
  button: { alignSelf: 'flex-start' },
  hover: { opacity: 0.8 },
  pressed: { opacity: 0.5 },
  iosIcon: { marginStart: 3, marginEnd: 22, marginVertical: 12 },
  icon: { margin: 16, marginEnd: 17 },
  mirrored: { transform: [{ scaleX: -1 }] },
});
