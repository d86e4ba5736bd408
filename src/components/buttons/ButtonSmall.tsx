import {
  type ColorValue,
  type StyleProp,
  StyleSheet,
  type TextProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { Icon, type SvgId } from '../icons/Icon';
import { PressSurface, type PressSurfaceProps } from '../surfaces/PressSurface';
import { Spinner } from '../feedback/Spinner';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';

export interface ButtonSmallProps extends Omit<PressSurfaceProps, 'busy' | 'children'> {
  label?: string;
  /** Both together stand in for `label`, one under the other. */
  line1?: string;
  line2?: string;
  /** The light look: a grey pill with an accent label. */
  lightStyle?: boolean;
  loading?: boolean;
  spinnerColor?: ColorValue;
  svgId?: SvgId;
  /** The icon stands at the end. */
  rightIcon?: boolean;
  iconColor?: ColorValue;
  iconSize?: number;
  iconStyle?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
  labelProps?: TextProps;
  bigPadding?: boolean;
}

/** The pill for small actions inside screens, rows and dialogs. */
export function ButtonSmall({
  label,
  line1,
  line2,
  lightStyle = false,
  loading = false,
  disabled = false,
  onPress,
  spinnerColor,
  svgId,
  rightIcon = false,
  iconColor,
  iconSize = 17,
  iconStyle,
  labelStyle,
  labelProps,
  bigPadding = false,
  style,
  ...surface
}: ButtonSmallProps) {
  const color = lightStyle ? colors.highlight : colors.white;
  const icon = svgId && (
    <Icon
      svgId={svgId}
      size={iconSize}
      tint={iconColor ?? color}
      containerStyle={[
        rightIcon ? styles.afterLabel : styles.beforeLabel,
        disabled && lightStyle && styles.dimmed,
        iconStyle,
      ]}
    />
  );
  const text = (content?: string) => (
    <Text
      selectable={false}
      {...labelProps}
      style={[
        AppTheme.subtitleSmall,
        styles.label,
        { color },
        disabled && lightStyle && styles.dimmed,
        labelStyle,
        labelProps?.style,
      ]}
    >
      {content}
    </Text>
  );
  return (
    <PressSurface
      slop="small"
      pressedStyle={lightStyle ? styles.lightPressed : styles.pressed}
      {...surface}
      onPress={onPress}
      busy={loading}
      disabled={disabled || !onPress}
      style={[
        lightStyle ? AppTheme.smallGreyButton : AppTheme.smallButton,
        bigPadding && styles.bigPadding,
        disabled && !lightStyle && styles.dimmed,
        style,
      ]}
    >
      {!rightIcon && icon}
      {line1 && line2 ? (
        <View style={styles.lines}>
          {text(line1)}
          {text(line2)}
        </View>
      ) : (
        text(label)
      )}
      {loading && <Spinner size={14} color={spinnerColor ?? color} style={styles.afterLabel} />}
      {rightIcon && icon}
    </PressSurface>
  );
}

const GAP = 5;

const styles = StyleSheet.create({
  beforeLabel: { marginEnd: GAP },
  afterLabel: { marginStart: GAP },
  label: { flexShrink: 1 },
  lines: { alignItems: 'center', flexShrink: 1 },
  dimmed: { opacity: 0.6 },
  bigPadding: { paddingHorizontal: spacing('lg'), paddingVertical: spacing('sm') },
  pressed: { backgroundColor: colors.highlightSecondary },
  lightPressed: { backgroundColor: colors.highlightFaded },
});
