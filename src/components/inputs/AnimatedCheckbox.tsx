import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { Icon, SvgIds } from '../icons/Icon';
import { AppTheme, colors, iconSize } from '../theme';

interface AnimatedCheckboxProps {
  active?: boolean;
  size?: number;
  /** Shows a quiet check while unchecked. */
  showInactiveIcon?: boolean;
  inactiveTint?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

/** What the disc of the animation takes of its square. */
const DISC_SHARE = 1 / 1.55;

/** A ring that plays the check animation each time it becomes checked. What it stands on tells screen readers. */
export function AnimatedCheckbox(props: AnimatedCheckboxProps) {
  const { active = false, size = iconSize('xl'), showInactiveIcon, inactiveTint = colors.lightGreyUnderlay } = props;
  const ring = size * DISC_SHARE;
  return (
    <View aria-hidden style={[AppTheme.alignCenter, { width: size, height: size }, props.style]}>
      <View style={[AppTheme.alignCenter, styles.ring, { width: ring, height: ring }]}>
        {showInactiveIcon && !active && <Icon svgId={SvgIds.check} size={ring + 2} tint={inactiveTint} />}
      </View>
      {active && <AnimatedCheck size={size} style={styles.check} />}
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { borderWidth: 2, borderRadius: 100, borderColor: colors.lightGreyUnderlay },
  check: { position: 'absolute', top: 0, start: 0 },
});
