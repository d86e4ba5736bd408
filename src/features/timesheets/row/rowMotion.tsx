import { StyleSheet, View } from 'react-native';
import { MotionView } from '@/components/motion/MotionView';
import { useReducedMotion } from '@/components/motion/useReducedMotion';
import { DEVICE_WIDTH, ITEM_CONTENT_SPACING } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';

/** The person's line, which slides in when it mounts. */
export function ColorLine({ color }: { color: string }) {
  const isStill = useReducedMotion();
  return (
    <View style={styles.track}>
      <MotionView style={[styles.line, { backgroundColor: color }, !isStill && slideIn]} />
    </View>
  );
}

/** Lights up its parent once when it mounts. */
export const Flash = ({ color }: { color: string }) => (
  <MotionView pointerEvents="none" style={[StyleSheet.absoluteFill, flash, { backgroundColor: color }]} />
);

const slideIn = {
  animationName: {
    from: { transform: [{ translateX: isRTL ? DEVICE_WIDTH : -DEVICE_WIDTH }] },
    to: { transform: [{ translateX: 0 }] },
  },
  animationDuration: 800,
  animationTimingFunction: 'ease-out',
} as const;

const flash = {
  opacity: 0,
  animationName: { from: { opacity: 0 }, to: { opacity: 0.2 } },
  animationDuration: 800,
  animationTimingFunction: 'ease-out',
  animationDirection: 'alternate',
  animationIterationCount: 2,
} as const;

const HEIGHT = 4;

const styles = StyleSheet.create({
  track: { marginVertical: ITEM_CONTENT_SPACING, borderRadius: HEIGHT / 2, overflow: 'hidden' },
  line: { height: HEIGHT, borderRadius: HEIGHT / 2 },
});
