import type { ColorValue, StyleProp, ViewStyle } from 'react-native';
import { t } from '@/i18n';
import Svg, { Circle, Path } from '../icons/svg';
import { MotionView } from '../motion/MotionView';
import { colors, SPINNER_SIZE } from '../theme';
import { useReducedMotion } from '../motion/useReducedMotion';

interface SpinnerProps {
  size?: number | 'small' | 'large';
  color?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

const sizes = { small: SPINNER_SIZE, large: 2 * SPINNER_SIZE };
const turn = { to: { transform: [{ rotate: '360deg' }] } };

/** The activity indicator: the ring of the mark, its hand going round. */
export function Spinner({ size = 'small', color = colors.highlight, style }: SpinnerProps) {
  const side = typeof size === 'number' ? size : sizes[size];
  const reducedMotion = useReducedMotion();
  return (
    <MotionView
      role="progressbar"
      aria-label={t('common:loading')}
      style={[
        {
          width: side,
          height: side,
          animationName: turn,
          animationDuration: reducedMotion ? 3000 : 900,
          animationTimingFunction: 'linear',
          animationIterationCount: 'infinite',
        },
        style,
      ]}
    >
      <Svg width={side} height={side} viewBox="0 0 24 24">
        <Circle cx="12" cy="12" r="9.5" fill="none" stroke={color} strokeWidth="2.6" opacity="0.4" />
        <Path d="M12 12l6.7-6.7" fill="none" stroke={color} strokeWidth="2.6" strokeLinecap="round" />
      </Svg>
    </MotionView>
  );
}
