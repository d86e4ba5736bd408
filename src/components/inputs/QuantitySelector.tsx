import { useEffect, useRef } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { t } from '@/i18n';
import { Icon, type SvgId, SvgIds } from '../icons/Icon';
import { PressSurface } from '../surfaces/PressSurface';
import { type QuantityLimits, stepQuantity } from './stepQuantity';
import { Text } from '../text/Text';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '../theme';

interface QuantitySelectorProps extends QuantityLimits {
  /** The value as its owner writes it. */
  text: string | number;
  /** Receives what makes the next value of the current one. */
  onChange: (next: (value: number) => number) => void;
  plusIcon?: SvgId;
  /** A plain bar unless given. */
  minusIcon?: SvgId;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

const HOLD = 200;
const REPEAT = 80;

/** A number between a minus and a plus, which go on while they are held. */
export function QuantitySelector(props: QuantitySelectorProps) {
  const { text, onChange, min, max, allowNegative, plusIcon = SvgIds.plus, minusIcon, style, textStyle } = props;
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  const stop = () => clearInterval(timer.current);
  useEffect(() => stop, []);

  const button = (direction: 1 | -1) => {
    const step = () => onChange((value) => stepQuantity(value, direction, { min, max, allowNegative }));
    return {
      onPress: step,
      delayLongPress: HOLD,
      onLongPress: () => {
        stop();
        timer.current = setInterval(step, REPEAT);
      },
      onPressOut: stop,
      pressedStyle: styles.pressed,
      style: [AppTheme.alignCenter, styles.button],
    };
  };
  return (
    <View style={[AppTheme.row, styles.bar, style]}>
      <PressSurface accessibilityLabel={t('common:remove')} {...button(-1)}>
        {minusIcon ? <Icon svgId={minusIcon} tint={colors.white} /> : <View style={styles.minus} />}
      </PressSurface>
      <Text aria-live="polite" selectable={false} style={[AppTheme.titleJumbo, styles.value, textStyle]}>
        {text}
      </Text>
      <PressSurface accessibilityLabel={t('common:add')} {...button(1)}>
        <Icon svgId={plusIcon} tint={colors.white} />
      </PressSurface>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { alignSelf: 'flex-start', borderRadius: BORDER_RADIUS, backgroundColor: colors.lightGrey },
  button: { width: 45, height: 45, borderRadius: BORDER_RADIUS, backgroundColor: colors.highlight },
  pressed: { backgroundColor: colors.highlightSecondary },
  minus: { width: 10, height: 2, backgroundColor: colors.white },
  value: { minWidth: 80, paddingHorizontal: spacing('sm'), textAlign: 'center', userSelect: 'none' },
});
