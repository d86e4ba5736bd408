import { type ReactNode, useEffect, useState } from 'react';
import { Platform, Pressable, StyleSheet } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  Easing,
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { Z_INDEX } from '@/domain/constants';
import { t } from '@/i18n';
import { DialogView } from '../dialogs/DialogView';
import { isRTL } from '../theme/direction';
import { Portal } from '../hosts/Portal';
import { AppTheme, colors, HIGHEST_ELEVATION } from '../theme';
import { useBackPress } from '../hooks/useBackPress';
import { closesDrawer, drawerDimming, drawerOffset } from './drawerMotion';

interface SlidingDrawerProps {
  visible: boolean;
  onClose: () => void;
  drawerWidth: number;
  windowWidth: number;
  /** The column at the window's end. */
  children: ReactNode;
}

const isWeb = Platform.OS === 'web';
const timing = { duration: 300, easing: Easing.inOut(Easing.quad) };

/** A panel over the whole app, with the drawer at its end and a free area that closes it. */
export function SlidingDrawer({ visible, onClose, drawerWidth, windowWidth, children }: SlidingDrawerProps) {
  const { place, open } = useOpening(visible);
  const drag = useSharedValue(0);
  useBackPress(visible && place === 'open', onClose);

  const offset = useDerivedValue(() => drawerOffset({ open: open.get(), drag: drag.get(), windowWidth, isRTL }));
  const panelStyle = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));
  const dimStyle = useAnimatedStyle(() => ({ opacity: drawerDimming(offset.get(), drawerWidth) }));
  if (place === 'unused') return null;

  const pan = Gesture.Pan()
    .withTestId('drawer')
    // Upright movement belongs to the list inside.
    .activeOffsetX(isRTL ? -SWIPE_START : SWIPE_START)
    .failOffsetY([-SWIPE_START, SWIPE_START])
    .onUpdate(({ translationX }) => drag.set(translationX))
    .onEnd(({ translationX, velocityX }, completed) => {
      drag.set(withTiming(0, timing));
      const swipe = { drag: translationX, speed: velocityX, drawerWidth, isRTL };
      if (completed && closesDrawer(swipe)) scheduleOnRN(onClose);
    });
  const panel = (
    <Animated.View
      aria-hidden={place === 'closed'}
      pointerEvents="box-none"
      style={[StyleSheet.absoluteFill, styles.panel, panelStyle]}
    >
      <Pressable accessible={false} tabIndex={-1} onPress={onClose} style={styles.outside} />
      {children}
    </Animated.View>
  );
  const layer = (
    <DialogView
      active={visible}
      label={t('common:more')}
      onRequestClose={onClose}
      onLeave={onClose}
      style={[StyleSheet.absoluteFill, styles.layer, isWeb && place === 'closed' && styles.closed]}
    >
      <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, styles.dim, dimStyle]} />
      {isWeb ? panel : <GestureDetector gesture={pan}>{panel}</GestureDetector>}
    </DialogView>
  );
  return isWeb ? layer : <Portal>{layer}</Portal>;
}

/** Points to the side before a press becomes a swipe. */
const SWIPE_START = 10;

/** Once used, the content stays while the drawer is closed: sheets that were opened from it go on. */
type Place = 'unused' | 'closed' | 'moving' | 'open';

function useOpening(visible: boolean) {
  const [place, setPlace] = useState<Place>('unused');
  if (visible && (place === 'unused' || place === 'closed')) setPlace('moving');
  const open = useSharedValue(0);
  useEffect(() => {
    const arrive = () => setPlace((before) => (visible ? 'open' : before === 'unused' ? before : 'closed'));
    open.set(
      withTiming(visible ? 1 : 0, timing, (finished) => {
        if (finished) scheduleOnRN(arrive);
      }),
    );
  }, [visible, open]);
  return { place, open };
}

const styles = StyleSheet.create({
  layer: { zIndex: Z_INDEX.drawer, elevation: HIGHEST_ELEVATION, overflow: 'hidden' },
  // The Tab key finds what only stands outside of the page. Phones would lay out open sheets without a size.
  closed: { display: 'none' },
  dim: { backgroundColor: colors.black },
  panel: { flexDirection: 'row' },
  outside: { ...AppTheme.flex, cursor: 'auto' },
});
