import { memo } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { t } from '@/i18n';
import { BAR_LOADER_HEIGHT } from '../theme/calendarSizes';
import { MotionView } from '../motion/MotionView';
import { colors } from '../theme';
import { useDimensions } from '../theme/useDimensions';
import { withNetworkStatus } from '../hooks/withNetworkStatus';
import { useBarMotion } from './barLoaderMotion';

interface BarLoaderProps {
  loading?: boolean;
  /** Leaves the room of the drawer out in the wide layout. */
  withDrawer?: boolean;
  /** Places the bar; it stands at the top of its parent unless told otherwise. */
  containerStyle?: StyleProp<ViewStyle>;
  /** The moving segment's. */
  style?: StyleProp<ViewStyle>;
}

/** A thin bar that grows in while something loads, with a light sweeping across it. */
export const BarLoader = memo(
  function BarLoader({ loading = false, withDrawer = true, containerStyle, style }: BarLoaderProps) {
    const { width } = useDimensions({ withDrawer });
    const { track, segment } = useBarMotion(loading, width);
    return (
      <MotionView
        pointerEvents="none"
        {...(loading && { role: 'progressbar', 'aria-label': t('common:loading') })}
        style={[styles.track, { width }, containerStyle, track]}
      >
        <MotionView style={[styles.segment, { width }, segment, style]} />
      </MotionView>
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
