import { memo } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  Easing,
  Keyframe,
  type SharedValue,
  useAnimatedStyle,
  useDerivedValue,
  withTiming,
} from 'react-native-reanimated';
import { RefreshAnimation } from '@/components/animations/refreshAnimation';
import { RefreshIcon } from '@/components/animations/RefreshIcon';
import { AnimationPlayer } from '../motion/AnimationPlayer';
import { symbolLook } from './pullToRefresh';
import { colors } from '../theme';

interface RefreshIndicatorProps {
  /** How far the list is pulled down. */
  pan: SharedValue<number>;
  /** 1 from the start of a refresh until the list is back. */
  isRefreshing: SharedValue<number>;
  /** The refresh animation is shown. */
  refreshing: boolean;
  topOffset?: number;
}

const SHRINK = 120;
const FADE_DELAY = 100;
const LEAVE = FADE_DELAY + SHRINK;

/** The band that opens over a pulled list, with its symbol and, during a refresh, an animation. */
export const RefreshIndicator = memo(function RefreshIndicator(props: RefreshIndicatorProps) {
  const { pan, isRefreshing, refreshing, topOffset = 0 } = props;
  const band = useAnimatedStyle(() => ({ height: pan.get() }));
  /** Milliseconds since the symbol began to leave. */
  const leaving = useDerivedValue(() =>
    isRefreshing.get() ? withTiming(LEAVE, { duration: LEAVE, easing: Easing.linear }) : 0,
  );
  const symbol = useAnimatedStyle(() => {
    const { scale, opacity, degrees } = symbolLook(pan.get());
    const left = leaving.get();
    return {
      opacity: opacity * Math.min(1, (LEAVE - left) / SHRINK),
      transform: [{ scale: scale * Math.max(0, 1 - left / SHRINK) }, { rotate: `${degrees}deg` }],
    };
  });
  return (
    <Animated.View pointerEvents="none" style={[styles.band, { top: topOffset }, band]}>
      <Animated.View style={[styles.center, band]}>
        <Animated.View style={symbol}>
          <RefreshIcon size={36} />
        </Animated.View>
      </Animated.View>
      {refreshing && (
        <Animated.View entering={rise} exiting={leave} style={styles.box}>
          <AnimationPlayer autoPlay speed={2} source={RefreshAnimation} style={styles.animation} />
        </Animated.View>
      )}
    </Animated.View>
  );
});

const easing = Easing.out(Easing.circle);
const rise = new Keyframe({
  from: { opacity: 0, transform: [{ translateY: 80 }] },
  to: { opacity: 1, transform: [{ translateY: 0 }], easing },
}).duration(300);
const leave = new Keyframe({
  from: { opacity: 1, transform: [{ translateY: 0 }] },
  to: { opacity: 0, transform: [{ translateY: -80 }], easing },
}).duration(400);

const styles = StyleSheet.create({
  band: { position: 'absolute', start: 0, end: 0, overflow: 'hidden', backgroundColor: colors.highlight },
  center: { width: '100%', alignItems: 'center', justifyContent: 'center' },
  box: {
    position: 'absolute',
    top: 0,
    alignSelf: 'center',
    width: 80,
    height: 80,
    alignItems: 'center',
    justifyContent: 'center',
  },
  animation: { width: 90, height: 90 },
});
