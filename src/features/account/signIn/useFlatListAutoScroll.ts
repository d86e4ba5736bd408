import { type RefObject, useCallback, useEffect, useRef } from 'react';
import { type FlatList, Platform } from 'react-native';
import { type SharedValue, useAnimatedReaction } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { isRTL } from '@/components/theme/direction';
import { useOnChange } from '@/components/hooks/hooks';
import { useDimensions } from '@/components/theme/useDimensions';

const SLIDE_TIME = 5000;
const TURN_TIME = 200;

/** Shows slide after slide, each as wide as the window, until the last one. A swipe starts the wait anew. */
export function useFlatListAutoScroll<Item>(
  list: RefObject<FlatList<Item> | null>,
  scrollX: SharedValue<number>,
  slideCount: number,
): void {
  const { width } = useDimensions();
  const current = useRef<number>(undefined);
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  const turn = useRef<ReturnType<typeof setTimeout>>(undefined);
  const scrollTo = useCallback((index: number) => list.current?.scrollToIndex({ index, animated: true }), [list]);

  const follow = useCallback(
    (index: number) => {
      if (index === current.current) return;
      current.current = index;
      clearInterval(timer.current);
      timer.current = setInterval(() => {
        if (index + 1 < slideCount) scrollTo(index + 1);
      }, SLIDE_TIME);
    },
    [scrollTo, slideCount],
  );
  useAnimatedReaction(
    () => scrollX.get(),
    (position, previous) => {
      if (position !== previous && width > 0) scheduleOnRN(follow, Math.round(position / width));
    },
    [width, follow],
  );

  useOnChange(width, () => {
    clearTimeout(turn.current);
    turn.current = setTimeout(() => scrollTo(Math.min(Math.max(current.current ?? 0, 0), slideCount - 1)), TURN_TIME);
  });
  useEffect(() => {
    if (Platform.OS === 'android' && isRTL) scrollTo(0);
    return () => {
      clearInterval(timer.current);
      clearTimeout(turn.current);
    };
  }, [scrollTo]);
}
