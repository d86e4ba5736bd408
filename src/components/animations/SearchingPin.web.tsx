/*
 * Draws the pin as stacked SVG layers and moves each with keyframes that share one endless cycle
 * of 2000 ms, so they stay in step. The hand lies inside the hopping view and goes up with the pin
 * while it turns. Each layer has the same 200 by 200 view box, which lets the pivots be given in
 * percent.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Circle, G, Path } from '../icons/svg';
import { MotionView } from '../motion/MotionView';
import { useReducedMotion } from '../motion/useReducedMotion';
import { colors } from '../theme';
import { PIN_OUTLINE } from './locationAnimation';

/** As on phones, but moved by the browser itself: a player's script took half of a cheap phone's computing meanwhile. */
export function SearchingPin({ style }: { style?: StyleProp<ViewStyle> }) {
  // With reduced motion the ripples are left out and the pin and its hand stand still.
  const isStill = useReducedMotion();
  return (
    <View aria-hidden style={style}>
      {!isStill &&
        ripples.map((ripple, index) => (
          <MotionView key={index} style={[StyleSheet.absoluteFill, styles.ripple, ripple]}>
            <Drawing>
              <G transform="translate(100 152) scale(1 0.4)">
                <Circle r="84" fill="none" stroke={colors.highlightSecondary} strokeWidth="6" />
              </G>
            </Drawing>
          </MotionView>
        ))}
      <MotionView style={[StyleSheet.absoluteFill, !isStill && hop]}>
        <Drawing>
          <G transform="translate(100 100)">
            <Path d={PIN_OUTLINE} fill={colors.highlight} stroke={colors.highlight} strokeWidth="4" />
            <Circle cy="-14" r="19" fill={colors.white} />
          </G>
        </Drawing>
        <MotionView style={[StyleSheet.absoluteFill, styles.hand, !isStill && turn]}>
          <Drawing>
            <Path d="M100 86l7-7" stroke={colors.highlight} strokeWidth="5" strokeLinecap="round" />
          </Drawing>
        </MotionView>
      </MotionView>
    </View>
  );
}

const Drawing = ({ children }: React.PropsWithChildren) => (
  <Svg width="100%" height="100%" viewBox="0 0 200 200">
    {children}
  </Svg>
);

const endless = { animationDuration: 2000, animationIterationCount: 'infinite' } as const;

/**
 * The numbers are percent of the cycle: the first ring shows at 14 and is gone at 68, the second
 * runs from 36 to 90. Both end before 100, so the restart is not seen.
 */
const ripples = [14, 36].map((start) => ({
  ...endless,
  animationTimingFunction: 'ease-out' as const,
  animationName: {
    [`${start}%`]: { opacity: 0, transform: [{ scale: 0.1 }] },
    [`${start + 4}%`]: { opacity: 1, transform: [{ scale: 0.2 }] },
    [`${start + 54}%`]: { opacity: 0, transform: [{ scale: 1 }] },
    '100%': { opacity: 0, transform: [{ scale: 1 }] },
  },
}));

/**
 * -8% of the height is 16 of the 200 units. The dip to 0.94 at 27% is the landing. Every step
 * lists the same transforms in the same order, so that the browser can blend them one by one.
 */
const hop = {
  ...endless,
  animationTimingFunction: 'ease-in-out',
  animationName: {
    '0%': { transform: [{ translateY: '0%' }, { scale: 1 }] },
    '12%': { transform: [{ translateY: '-8%' }, { scale: 1 }] },
    '24%': { transform: [{ translateY: '0%' }, { scale: 1 }] },
    '27%': { transform: [{ translateY: '0%' }, { scale: 0.94 }] },
    '34%': { transform: [{ translateY: '0%' }, { scale: 1 }] },
  },
} as const;

/**
 * A full turn ends where it began, so the jump from 360 to 0 degrees at the restart does not show.
 */
const turn = {
  ...endless,
  animationTimingFunction: 'ease-in-out',
  animationName: {
    '10%': { transform: [{ rotate: '0deg' }] },
    '96%': { transform: [{ rotate: '360deg' }] },
    '100%': { transform: [{ rotate: '360deg' }] },
  },
} as const;

/**
 * The pivots follow the drawing: 152 / 200 is 76%, the middle of the ripples, and 86 / 200 is 43%,
 * where the hand starts. The ripple's own opacity of 0 keeps it hidden until its first keyframe.
 */
const styles = StyleSheet.create({
  ripple: { opacity: 0, transformOrigin: '50% 76%' },
  hand: { transformOrigin: '50% 43%' },
});
