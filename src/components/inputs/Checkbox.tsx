import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { Icon, SvgIds } from '../icons/Icon';
import { ChoiceSurface } from '../surfaces/ChoiceSurface';
import { surface } from '../theme/surface';
import { Text } from '../text/Text';
import { AppTheme, colors, iconSize, spacing } from '../theme';

interface MarkProps {
  active?: boolean;
  size?: number;
  style?: StyleProp<ViewStyle>;
}

/** Shows a yes or no. The row around it takes the presses and tells screen readers. */
export const Checkbox = ({ active = false, size = iconSize('md'), style }: MarkProps) => (
  <View
    {...surface()}
    aria-hidden
    style={[AppTheme.alignCenter, styles.mark, { width: size, height: size }, active && styles.checked, style]}
  >
    {active && <Icon svgId={SvgIds.checkLine} size={size * 0.7} tint={colors.white} />}
  </View>
);

/** The same for the one that applies among several. */
export const RadioButton = ({ active = false, size = iconSize('md'), style }: MarkProps) => (
  <View
    {...surface()}
    aria-hidden
    style={[AppTheme.alignCenter, styles.mark, { width: size, height: size }, active && styles.chosen, style]}
  >
    {active && <View style={[styles.dot, { width: size / 2, height: size / 2 }]} />}
  </View>
);

interface LabelProps {
  active?: boolean;
  onPress?: () => void;
  label?: string;
  /** Drawn in place of the label. */
  TextComponent?: ReactNode;
  description?: string;
  /** Only false disables the row. */
  editable?: boolean;
  labelStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
}

export const CheckboxLabel = (props: LabelProps) => <MarkLabel {...props} role="checkbox" Mark={Checkbox} />;

/** Those that belong together stand in a view with the role "radiogroup". */
export const RadioLabel = (props: LabelProps) => <MarkLabel {...props} role="radio" Mark={RadioButton} />;

interface MarkLabelProps extends LabelProps {
  role: 'checkbox' | 'radio';
  Mark: typeof Checkbox;
}

function MarkLabel(props: MarkLabelProps) {
  const { role, Mark, active = false, onPress, label, TextComponent, description, editable, labelStyle, style } = props;
  return (
    <ChoiceSurface
      role={role}
      aria-checked={active}
      slop="small"
      hoverStyle={null}
      disabled={editable === false}
      onPress={onPress}
      style={[AppTheme.row, editable === false && styles.disabled, style]}
    >
      <Mark active={active} style={styles.besideLabel} />
      <View style={styles.texts}>
        {TextComponent ?? <Text style={[AppTheme.textMedium, labelStyle]}>{label}</Text>}
        {!!description && <Text style={[AppTheme.textMeta, styles.description]}>{description}</Text>}
      </View>
    </ChoiceSurface>
  );
}

const styles = StyleSheet.create({
  mark: { borderWidth: 2, borderRadius: 100, borderColor: colors.lightGreyUnderlay, backgroundColor: colors.white },
  checked: { borderColor: colors.highlight, backgroundColor: colors.highlight },
  chosen: { borderColor: colors.highlight },
  dot: { borderRadius: 100, backgroundColor: colors.highlight },
  disabled: { opacity: 0.6 },
  besideLabel: { marginEnd: spacing('sm') },
  texts: { flexShrink: 1 },
  description: { marginTop: spacing('xs') },
});
