import { useCallback, useEffect, useMemo, useState } from 'react';
import { Platform } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import { Easing, useDerivedValue, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { dragPosition, moveOnRelease, moveStart, type PaneMove } from './paneMotion';
import { SPACING } from './spacing';

const easing = Easing.out(Easing.circle);
const OPENING = { duration: 300, easing };
const CLOSING = { duration: 200, easing };
const PEEK = 40 + SPACING;

export type PaneMotion = ReturnType<typeof usePaneMotion>;

/** Where the right pane is. A drag stays on the UI thread; only the settled state is rendered. */
export function usePaneMotion(width: number, isWide: boolean, isActive: boolean) {
  const [isOpen, setIsOpen] = useState(false);
  const openAnimation = useSharedValue(0);
  const dragX = useSharedValue(0);
  const activeOffset = useSharedValue(0);
  useEffect(
    () => activeOffset.set(isActive ? withTiming(-PEEK) : withTiming(0, { duration: 100 })),
    [activeOffset, isActive],
  );

  const position = useDerivedValue(() =>
    dragPosition({ openAnimation: openAnimation.get(), dragX: dragX.get(), width }),
  );
  const transition = useDerivedValue(() => 1 - position.get() / width);
  const rightTranslate = useDerivedValue(() => Math.max(0, position.get() + activeOffset.get()));

  const settle = useCallback((open: boolean) => void requestAnimationFrame(() => setIsOpen(open)), []);
  const move = useCallback(
    (wanted: PaneMove | null) => {
      'worklet';
      const opens = wanted === 'open';
      const motion = { openAnimation: openAnimation.get(), dragX: dragX.get(), width };
      const start = wanted === null || (opens && isWide) ? null : moveStart(wanted, motion);
      if (start === null) return dragX.set(withTiming(0));
      openAnimation.set(start);
      dragX.set(0);
      openAnimation.set(
        withTiming(opens ? 1 : 0, opens ? OPENING : CLOSING, (finished) => {
          if (finished) scheduleOnRN(settle, opens);
        }),
      );
    },
    [dragX, isWide, openAnimation, settle, width],
  );

  // The right pane may lie in a portal, out of the container's reach: each has a gesture of its own.
  const gestures = useMemo(() => {
    const pan = () =>
      Gesture.Pan()
        .enabled(!isWide && Platform.OS !== 'web')
        .activeOffsetX([-10, 10])
        .failOffsetY([-10, 10])
        .onUpdate(({ translationX }) => {
          'worklet';
          dragX.set(translationX);
        })
        .onEnd(({ velocityX }) => {
          'worklet';
          move(moveOnRelease(velocityX, dragX.get(), width));
        });
    return { container: pan(), pane: pan() };
  }, [dragX, isWide, move, width]);

  const openDrawer = useCallback(() => move('open'), [move]);
  const closeDrawer = useCallback(() => move('close'), [move]);
  return { isOpen, openAnimation, transition, rightTranslate, gestures, openDrawer, closeDrawer };
}
