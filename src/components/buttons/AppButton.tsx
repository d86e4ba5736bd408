import { type ColorValue, type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { Icon, type SvgId } from '../icons/Icon';
import { PressSurface, type PressSurfaceProps } from '../surfaces/PressSurface';
import { Spinner } from '../feedback/Spinner';
import { Text } from '../text/Text';
import { AppTheme, colors, iconSize as iconSizeOf, spacing, SPINNER_SIZE } from '../theme';

export interface AppButtonProps extends Omit<PressSurfaceProps, 'busy' | 'children'> {
  title?: string;
  titleStyle?: StyleProp<TextStyle>;
  loading?: boolean;
  spinnerColor?: ColorValue;
  /** Fill and border of a button that is neither disabled nor highlighted. */
  color?: ColorValue;
  /** The primary look. */
  highlighted?: boolean;
  icon?: SvgId;
  iconSize?: number;
  iconColor?: ColorValue;
  iconStyle?: StyleProp<ViewStyle>;
  /** The spinner takes the icon's place instead of following the title. */
  iconLoader?: boolean;
  /** The spinner takes room beside the title instead of leaving it where it is. */
  relativeSpinner?: boolean;
}

/** The main button of a screen or dialog. */
export function AppButton({
  title,
  titleStyle,
  loading = false,
  spinnerColor = colors.highlight,
  color,
  highlighted = false,
  disabled,
  icon,
  iconSize = iconSizeOf('md'),
  iconColor,
  iconStyle,
  iconLoader = false,
  relativeSpinner = false,
  style,
  ...surface
}: AppButtonProps) {
  const look = disabled ? looks.disabled : highlighted ? looks.highlighted : looks.plain;
  const spinner = highlighted ? colors.white : spinnerColor;
  const follows = loading && !iconLoader;
  return (
    <PressSurface
      pressedStyle={color && look === looks.plain ? styles.dimmed : look.pressed}
      {...surface}
      disabled={disabled}
      busy={loading}
      style={[
        AppTheme.button,
        AppTheme.borderLight,
        look.fill,
        color !== undefined && look === looks.plain && { backgroundColor: color, borderColor: color },
        follows && !relativeSpinner && styles.withSpinner,
        style,
      ]}
    >
      {loading && iconLoader && <Spinner color={spinner} style={[styles.icon, iconStyle]} />}
      {icon && !(loading && iconLoader) && (
        <Icon svgId={icon} size={iconSize} tint={iconColor ?? look.icon} containerStyle={[styles.icon, iconStyle]} />
      )}
      <Text
        numberOfLines={1}
        selectable={false}
        style={[AppTheme.buttonText, highlighted && styles.white, titleStyle, disabled && styles.disabled]}
      >
        {title}
      </Text>
      {follows && (
        <Spinner color={spinner} style={relativeSpinner ? AppTheme.relativeButtonSpinner : AppTheme.buttonSpinner} />
      )}
    </PressSurface>
  );
}

const styles = StyleSheet.create({
  icon: { marginEnd: spacing('sm') },
  // The spinner hangs after the label: a long label leaves it room on both sides.
  withSpinner: { paddingHorizontal: SPINNER_SIZE + spacing('md') },
  white: { color: colors.white },
  disabled: { color: colors.textMeta },
  dimmed: { opacity: 0.8 },
  disabledFill: { backgroundColor: colors.lightGrey, borderColor: colors.borderLight },
  highlightedFill: { backgroundColor: colors.highlight, borderColor: colors.highlight },
  highlightedPressed: { backgroundColor: colors.highlightSecondary, borderColor: colors.highlightSecondary },
  plainPressed: { backgroundColor: colors.highlightFaded },
});

const looks = {
  disabled: { fill: styles.disabledFill, pressed: null, icon: colors.textMeta },
  highlighted: { fill: styles.highlightedFill, pressed: styles.highlightedPressed, icon: colors.white },
  plain: { fill: null, pressed: styles.plainPressed, icon: colors.highlight },
};
