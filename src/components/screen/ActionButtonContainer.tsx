import { type ReactNode, useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  type SharedValue,
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { ActionButtonContainerContext, type ActionButtonUnderlay } from './ActionButtonContainerContext';
import { useTimingTransition } from '../motion/animations';
import { pageInView } from '../scrolling/pager';
import { CALENDAR_MIN_HEIGHT } from '../theme/calendarSizes';
import { useTellWidth } from './FloatingRoom';
import { followScroll, type ScrollTurn, showsButtons } from './floatingButtons';
import { colors, spacing } from '../theme';
import { useDimensions } from '../theme/useDimensions';
import { useIsTabRoute } from './useIsTabRoute';

interface ActionButtonContainerProps {
  /** The offset of the screen's list: the buttons go while it scrolls towards its end. */
  scrollY?: SharedValue<number>;
  /** How far the calendar above the list stands open: the buttons make room for it. */
  calendarPosition?: SharedValue<number> | number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Lets floating buttons stand in the bottom corner of its parent, and dims what lies below their options. */
export function ActionButtonContainer({ scrollY, calendarPosition, style, children }: ActionButtonContainerProps) {
  const { webLayout } = useDimensions();
  const insets = useSafeAreaInsets();
  const bottomInset = useIsTabRoute() ? 0 : insets.bottom;
  const { underlay, isShown, press } = useUnderlay();
  const shade = useTimingTransition(isShown);
  const shadeStyle = useAnimatedStyle(() => ({ opacity: shade.get() }));
  const { visibility, reveal, isCovered } = useVisibility(scrollY, calendarPosition);
  const tellWidth = useTellWidth();
  const rowStyle = useAnimatedStyle(() => ({
    opacity: visibility.get(),
    transform: [{ translateY: (1 - visibility.get()) * (insets.bottom + 100) }],
  }));
  return (
    <ActionButtonContainerContext value={underlay}>
      <View pointerEvents="box-none" style={[StyleSheet.absoluteFill, style]}>
        <Animated.View
          testID="underlay"
          pointerEvents={isShown ? 'auto' : 'none'}
          style={[StyleSheet.absoluteFill, shadeStyle]}
        >
          <Pressable accessible={false} tabIndex={-1} onPress={press} style={[StyleSheet.absoluteFill, styles.shade]} />
        </Animated.View>
        <Animated.View
          {...pageInView(!isCovered)}
          pointerEvents="box-none"
          onFocus={reveal}
          onLayout={({ nativeEvent }) => tellWidth(nativeEvent.layout.width)}
          style={[styles.row, webLayout ? styles.wide : styles.narrow, { marginBottom: bottomInset }, rowStyle]}
        >
          {children}
        </Animated.View>
      </View>
    </ActionButtonContainerContext>
  );
}

function useUnderlay() {
  const [isShown, setShown] = useState(false);
  const [listeners] = useState(() => new Set<() => void>());
  const [underlay] = useState<ActionButtonUnderlay>(() => ({
    showUnderlay: () => setShown(true),
    hideUnderlay: () => setShown(false),
    listenToUnderlayPress(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  }));
  const press = () => {
    for (const listener of listeners) listener();
  };
  return { underlay, isShown, press };
}

function useVisibility(scrollY?: SharedValue<number>, calendarPosition?: SharedValue<number> | number) {
  const turn = useSharedValue<ScrollTurn>({ anchor: 0 });
  const visibility = useSharedValue(1);
  const [isCovered, setCovered] = useState(false);
  useAnimatedReaction(
    () => scrollY?.get() ?? 0,
    (offset, previous) => turn.set(followScroll(turn.get(), offset, previous)),
  );
  useAnimatedReaction(
    () =>
      showsButtons({
        offset: scrollY?.get(),
        anchor: turn.get().anchor,
        calendarPosition: typeof calendarPosition === 'object' ? calendarPosition.get() : calendarPosition,
        calendarMinHeight: CALENDAR_MIN_HEIGHT,
      }),
    (isVisible, wasVisible) => {
      if (isVisible !== (wasVisible ?? true)) visibility.set(withTiming(isVisible ? 1 : 0));
    },
  );
  useAnimatedReaction(
    () => typeof calendarPosition === 'object' && calendarPosition.get() > CALENDAR_MIN_HEIGHT,
    (covers, covered) => {
      if (covers !== (covered ?? false)) scheduleOnRN(setCovered, covers);
    },
  );
  /** Who reaches by keyboard a button that the list has scrolled away sees it. */
  const reveal = () => turn.set({ anchor: scrollY?.get() ?? 0 });
  return { visibility, reveal, isCovered };
}

const styles = StyleSheet.create({
  shade: { backgroundColor: colors.lightShadow, cursor: 'auto' },
  row: { position: 'absolute', flexDirection: 'row', alignItems: 'center', gap: spacing('lg') },
  narrow: { bottom: spacing('lg'), end: spacing('lg') },
  wide: { bottom: spacing('xl'), start: spacing('xl') },
});
