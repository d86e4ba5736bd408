import { useEffect, useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { interpolate, useAnimatedStyle, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BORDER_RADIUS, spacing, TAB_BAR_HEIGHT } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { useDimensions } from '@/components/theme/useDimensions';
import { ASPECT, minimizedWindow, snapPosition } from './minimizedWindow';

const towardsEnd = isRTL ? -1 : 1;

/** The player's way between the whole window and the small one, and the drag of the small one. */
export function usePlayerFrame(minimized: boolean) {
  const { width, height } = useDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const screen = useMemo(
    () => ({ width, height, topInset: top, bottomBar: TAB_BAR_HEIGHT + bottom, margin: spacing('lg') }),
    [width, height, top, bottom],
  );
  const small = minimizedWindow(screen);

  const shrunk = useSharedValue(0);
  const panX = useSharedValue(0);
  const panY = useSharedValue(0);
  const dragStart = useSharedValue<{ x: number; y: number } | null>(null);
  // Also after a resize, which could leave the small window outside.
  useEffect(() => {
    const rest = minimized ? snapPosition({ x: panX.get(), y: panY.get() }, screen) : { x: 0, y: 0 };
    shrunk.set(withTiming(minimized ? 1 : 0));
    panX.set(withTiming(rest.x));
    panY.set(withTiming(rest.y));
  }, [minimized, screen, shrunk, panX, panY]);

  const drag = Gesture.Pan()
    .enabled(minimized)
    .onBegin(() => dragStart.set(null))
    .onStart(() => dragStart.set({ x: panX.get(), y: panY.get() }))
    .onUpdate(({ translationX, translationY }) => {
      const { x, y } = dragStart.get() ?? { x: 0, y: 0 };
      panX.set(x + translationX * towardsEnd);
      panY.set(y + translationY);
    })
    .onEnd(() => {
      const rest = snapPosition({ x: panX.get(), y: panY.get() }, screen);
      panX.set(withSpring(rest.x));
      panY.set(withSpring(rest.y));
    });

  const frameStyle = useAnimatedStyle(() => ({
    width: interpolate(shrunk.get(), [0, 1], [width, small.width]),
    height: interpolate(shrunk.get(), [0, 1], [height, small.height]),
    borderRadius: shrunk.get() * BORDER_RADIUS,
    transform: [
      { translateX: (panX.get() - shrunk.get() * small.end) * towardsEnd },
      { translateY: panY.get() - shrunk.get() * small.bottom },
    ],
  }));
  const boxStyle = useAnimatedStyle(() => ({
    height: interpolate(shrunk.get(), [0, 1], [Math.min(width * ASPECT, height), small.height]),
    borderRadius: shrunk.get() * BORDER_RADIUS,
  }));
  const fullOnlyStyle = useAnimatedStyle(() => ({ opacity: 1 - shrunk.get() }));

  /** A mouse ends its drag with a click. */
  const wasDragged = () => dragStart.get() !== null;
  return { drag, wasDragged, frameStyle, boxStyle, fullOnlyStyle };
}
