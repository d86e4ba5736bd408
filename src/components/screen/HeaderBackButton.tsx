import { type ColorValue, Platform, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { isRTL } from '../theme/direction';
import { SvgIcon, SvgIds } from '../icons/Icon';
import { iconLabel } from '../icons/iconLabels';
import { PressSurface } from '../surfaces/PressSurface';
import { colors, iconSize } from '../theme';

interface HeaderBackButtonProps {
  headerColor?: ColorValue;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The way back. Its arrow stands in line with the page's edge. */
export const HeaderBackButton = ({ headerColor, onPress, style }: HeaderBackButtonProps) => (
  <PressSurface
    slop="small"
    accessibilityLabel={iconLabel(SvgIds.iosBack)}
    onPress={onPress}
    hoverStyle={styles.hover}
    pressedStyle={styles.pressed}
    style={[styles.button, style]}
  >
    <HeaderBackIcon color={headerColor} />
  </PressSurface>
);

const isIOS = Platform.OS === 'ios';

/** The platform's arrow. */
export const HeaderBackIcon = ({ color = colors.white }: { color?: ColorValue }) => (
  <SvgIcon
    id={isIOS ? SvgIds.iosBack : SvgIds.androidBack}
    size={iconSize('md')}
    tint={color}
    style={isRTL && styles.mirrored}
  />
);

const SIZE = 40;
/** From the button's edge to the arrow's line: the drawings keep a margin of their own. */
const ARROW_INSET = (SIZE - iconSize('md')) / 2 + (isIOS ? 7 : 4);

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: SIZE,
    height: SIZE,
    marginStart: -ARROW_INSET,
    borderRadius: SIZE / 2,
  },
  hover: { opacity: 0.8 },
  pressed: { opacity: 0.5 },
  mirrored: { transform: [{ scaleX: -1 }] },
});
