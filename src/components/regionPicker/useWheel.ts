import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type Animated from 'react-native-reanimated';
import { useSharedValue } from 'react-native-reanimated';
import {
  currentIndex,
  currentRegion,
  holdWheel,
  ITEM_HEIGHT,
  openWheel,
  restWheel,
  searchWheel,
  sendWheel,
  stepWheel,
  type Wheel,
} from './wheel';

/** Ties the wheel's rules to the list on the screen. */
export function useWheel(code: string) {
  const [wheel, setWheel] = useState(() => openWheel(code));
  const offset = useSharedValue(currentIndex(wheel, 0) * ITEM_HEIGHT);
  const list = useRef<Animated.ScrollView>(null);

  const { target } = wheel;
  const end = (wheel.regions.length - 1) * ITEM_HEIGHT;
  const follow = useCallback(() => {
    if (!target) return;
    const jump = (y: number) => {
      // The band must not wait for the list to tell of it.
      offset.set(y);
      list.current?.scrollTo({ y, animated: false });
    };
    const y = target.index * ITEM_HEIGHT;
    if (!target.animated) return jump(y);
    // A search has left the wheel behind its last row.
    if (offset.get() > end) jump(end);
    list.current?.scrollTo({ y, animated: true });
  }, [target, end, offset]);
  useLayoutEffect(follow, [follow]);
  // Phones lay the rows out later: until then a jump can end short of its row.
  const onContentSizeChange = target?.animated === false ? follow : undefined;

  const change = useCallback(
    (rule: (current: Wheel, at: number) => Wheel) => {
      const at = offset.get();
      setWheel((current) => rule(current, at));
    },
    [offset],
  );
  const actions = useMemo(
    () => ({
      hold: () => change(holdWheel),
      rest: () => change(restWheel),
      press: (_code: string, index: number) => change((current, at) => sendWheel(current, at, index)),
      step: (rows: number) => change((current, at) => stepWheel(current, at, rows)),
      search: (text: string) => change((current, at) => searchWheel(current, at, text)),
    }),
    [change],
  );
  return { wheel, offset, list, onContentSizeChange, ...actions, getRegion: () => currentRegion(wheel, offset.get()) };
}
