import { Easing, interpolate, useAnimatedStyle, useSharedValue, withRepeat, withTiming } from 'react-native-reanimated';
import { useOnChange } from '../hooks/hooks';
import { BAR_LOADER_HEIGHT } from '../theme/calendarSizes';

const easing = Easing.out(Easing.quad);

/** The styles of a loading bar and of the light that sweeps across it. */
export function useBarMotion(loading: boolean, width: number) {
  const growth = useSharedValue(loading ? 1 : 0);
  const sweep = useSharedValue(loading ? 1 : 0);
  useOnChange(loading, () => {
    if (loading) {
      growth.set(withTiming(1, { duration: 500, easing }));
      sweep.set(0);
      sweep.set(withRepeat(withTiming(1, { duration: 2000, easing }), -1));
    } else {
      growth.set(withTiming(0, { duration: 800 }));
      sweep.set(withTiming(1, { duration: 800, easing }));
    }
  });

  const track = useAnimatedStyle(() => ({ height: growth.get() * BAR_LOADER_HEIGHT }));
  const segment = useAnimatedStyle(() => ({
    opacity: interpolate(sweep.get(), [0, 0.2, 0.8, 1], [0, 1, 1, 0]),
    transform: [
      { translateX: (sweep.get() - 0.5) * 1.1 * width },
      { scaleX: interpolate(sweep.get(), [0, 0.5, 1], [0, 1, 0]) },
    ],
  }));
  return { track, segment };
}
