import { type ColorValue, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Icon, type SvgId, SvgIds } from '../icons/Icon';
import { iconLabel } from '../icons/iconLabels';
import { PressSurface, type PressSurfaceProps } from '../surfaces/PressSurface';
import { Spinner } from '../feedback/Spinner';
import { colors, HEADER_ICON_BUTTON_SIZE, iconSize } from '../theme';

export interface IconButtonProps extends Omit<PressSurfaceProps, 'busy' | 'children'> {
  icon?: SvgId;
  size?: number;
  iconTint?: ColorValue;
  /** A spinner stands in for the icon; presses still count. */
  loading?: boolean;
  darkStyle?: boolean;
  /** Wins over the dark style. */
  lightStyle?: boolean;
  iconStyle?: StyleProp<ViewStyle>;
}

/** A round button that is only an icon. */
export function IconButton({
  icon,
  size = iconSize('xs'),
  lightStyle = false,
  darkStyle = false,
  iconTint = lightStyle ? colors.highlight : colors.white,
  loading = false,
  iconStyle,
  onPress,
  disabled = false,
  style,
  ...surface
}: IconButtonProps) {
  return (
    <PressSurface
      slop="large"
      accessibilityLabel={iconLabel(icon)}
      pressedStyle={lightStyle ? styles.lightPressed : styles.pressed}
      {...surface}
      aria-busy={loading}
      onPress={onPress}
      disabled={disabled || !onPress}
      style={[
        styles.disc,
        { width: size + 12, height: size + 12 },
        darkStyle && styles.dark,
        lightStyle && styles.light,
        style,
      ]}
    >
      {loading ? (
        <Spinner size={size} color={iconTint} />
      ) : (
        <Icon svgId={icon} size={size} tint={iconTint} containerStyle={iconStyle} />
      )}
    </PressSurface>
  );
}

type CloseProps = Pick<IconButtonProps, 'onPress' | 'style' | 'darkStyle' | 'lightStyle' | 'iconTint' | 'size'>;

/** The close button of dialogs and sheets: quiet on light ground unless a style is asked for. */
export function ModalCloseButton({
  size = HEADER_ICON_BUTTON_SIZE,
  darkStyle,
  lightStyle,
  style,
  ...props
}: CloseProps) {
  const quiet = !darkStyle && !lightStyle;
  return (
    <IconButton
      icon={SvgIds.close}
      size={size}
      darkStyle={darkStyle}
      lightStyle={!darkStyle || lightStyle}
      iconTint={quiet ? colors.textMeta : undefined}
      {...props}
      style={[quiet && styles.borderless, style]}
    />
  );
}

const styles = StyleSheet.create({
  disc: {
    borderRadius: 100,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.empty,
  },
  dark: { backgroundColor: colors.darkGreyUnderlay },
  light: {
    backgroundColor: colors.lightGrey,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.lightGreyBorder,
  },
  borderless: { borderWidth: 0 },
  pressed: { backgroundColor: colors.highlightSecondary },
  lightPressed: { backgroundColor: colors.highlightFaded },
});
