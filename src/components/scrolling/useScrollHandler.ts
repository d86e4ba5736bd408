import { useCallback } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { type SharedValue, useAnimatedReaction, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';
import { foldHeaders, settleHeaders } from './scrollFold';

export interface ScrollHandlerProps {
  /** The scroll offset, written by the screen's lists. */
  scrollY: SharedValue<number>;
  /** How far the collapsing headers show: 1 whole, 0 folded. */
  scrollTrans: SharedValue<number>;
  /** For lists that report their scrolling by events. */
  onScroll: (event: NativeSyntheticEvent<NativeScrollEvent>) => void;
  /** Shows the headers whole again. */
  resetScroll: () => void;
}

const DURATION = 200;
const REST = 150;

/** Gives a screen headers that fold away while its list scrolls down and come back when it scrolls up. */
export function useScrollHandler(): ScrollHandlerProps {
  const scrollY = useSharedValue(0);
  const scrollTrans = useSharedValue(1);

  useAnimatedReaction(
    () => scrollY.get(),
    (offset, previous) => {
      if (previous === null || offset === previous) return;
      const shown = foldHeaders(scrollTrans.get(), offset, previous);
      const rest = settleHeaders(shown, offset);
      scrollTrans.set(shown);
      if (shown !== rest) scrollTrans.set(withDelay(REST, withTiming(rest, { duration: DURATION })));
    },
  );

  const onScroll = useCallback(
    (event: NativeSyntheticEvent<NativeScrollEvent>) => scrollY.set(event.nativeEvent.contentOffset.y),
    [scrollY],
  );
  const resetScroll = useCallback(() => {
    scrollTrans.set(withTiming(1, { duration: DURATION }));
  }, [scrollTrans]);

  return { scrollY, scrollTrans, onScroll, resetScroll };
}
