import type { ReactNode } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { ChoiceSurface } from '../surfaces/ChoiceSurface';
import { surface } from '../theme/surface';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';

interface CheckboxProps {
  active?: boolean;
  size?: number;
  activeColor?: ColorValue;
  /** The ring's, in both states. */
  inActiveColor?: ColorValue;
  /** The row around it tells screen readers. */
  'aria-hidden'?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Shows a choice; the row around it takes the presses. */
export function Checkbox(props: CheckboxProps) {
  const { active = false, size = 25, activeColor = colors.highlight, style } = props;
  const { inActiveColor = colors.lightGreyUnderlay } = props;
  return (
    <View
      {...(props['aria-hidden'] ? { 'aria-hidden': true } : { role: 'checkbox', 'aria-checked': active, tabIndex: -1 })}
      style={[styles.ring, { width: size, height: size, borderColor: inActiveColor }, style]}
    >
      <View {...surface()} style={[styles.dot, active && { backgroundColor: activeColor }]} />
    </View>
  );
}

interface CheckboxLabelProps extends Omit<CheckboxProps, 'size'> {
  onPress?: () => void;
  label?: string;
  /** Drawn in place of the label. */
  TextComponent?: ReactNode;
  description?: string;
  /** Only false disables the row. */
  editable?: boolean;
  labelStyle?: StyleProp<TextStyle>;
}

export function CheckboxLabel(props: CheckboxLabelProps) {
  const { onPress, label, TextComponent, description, editable, labelStyle, style, ...box } = props;
  return (
    <ChoiceSurface
      role="checkbox"
      aria-checked={box.active === true}
      slop="small"
      hoverStyle={null}
      disabled={editable === false}
      onPress={onPress}
      style={[AppTheme.row, editable === false && styles.disabled, style]}
    >
      <Checkbox {...box} aria-hidden style={styles.besideLabel} />
      <View style={styles.texts}>
        {TextComponent ?? <Text style={[AppTheme.textMedium, labelStyle]}>{label}</Text>}
        {!!description && <Text style={[AppTheme.textMeta, styles.description]}>{description}</Text>}
      </View>
    </ChoiceSurface>
  );
}

const styles = StyleSheet.create({
  ring: { borderWidth: 3, borderRadius: 100, backgroundColor: colors.bg },
  dot: { flex: 1, margin: 2, borderRadius: 100 },
  disabled: { opacity: 0.6 },
  besideLabel: { marginEnd: spacing('sm') },
  texts: { flexShrink: 1 },
  description: { marginTop: spacing('xs') },
});
