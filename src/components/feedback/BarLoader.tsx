import { memo } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import Animated, {
  Easing,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { t } from '@/i18n';
import { BAR_LOADER_HEIGHT } from '../theme/calendarSizes';
import { useOnChange } from '../hooks/hooks';
import { colors } from '../theme';
import { useDimensions } from '../theme/useDimensions';
import { withNetworkStatus } from '../hooks/withNetworkStatus';

interface BarLoaderProps {
  loading?: boolean;
  /** Leaves the room of the drawer out in the wide layout. */
  withDrawer?: boolean;
  /** Places the bar; it stands at the top of its parent unless told otherwise. */
  containerStyle?: StyleProp<ViewStyle>;
  /** The moving segment's. */
  style?: StyleProp<ViewStyle>;
}

const easing = Easing.out(Easing.quad);

/** A thin bar that grows in while something loads, with a light sweeping across it. */
export const BarLoader = memo(
  function BarLoader({ loading = false, withDrawer = true, containerStyle, style }: BarLoaderProps) {
    const { width } = useDimensions({ withDrawer });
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
    return (
      <Animated.View
        pointerEvents="none"
        {...(loading && { role: 'progressbar', 'aria-label': t('common:loading') })}
        style={[styles.track, { width }, containerStyle, track]}
      >
        <Animated.View style={[styles.segment, { width }, segment, style]} />
      </Animated.View>
    );
  },
  (before, after) => before.loading === after.loading,
);

/** Runs only while the device is online: offline nothing loads. */
export const NetworkConnectedBarLoader = withNetworkStatus(
  ({ online, loading = false, ...props }: BarLoaderProps & { online: boolean }) => (
    <BarLoader {...props} loading={loading && online} />
  ),
);

const styles = StyleSheet.create({
  track: {
    position: 'absolute',
    top: 0,
    overflow: 'hidden',
    zIndex: 1,
    backgroundColor: `rgba(${colors.highlightRGBA}, 0.3)`,
  },
  segment: { height: BAR_LOADER_HEIGHT, backgroundColor: colors.highlight },
});
