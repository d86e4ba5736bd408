import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { Easing, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { isRTL } from '@/components/theme/direction';
import type { HoldEvent } from './holdToRecord';
import { followDrag, NO_DRAG } from './recordingDrag';

export const BUTTON_SLOP = 20;
const HOLD_DELAY = 100;
const SPRING_BACK = { duration: 700, easing: Easing.out(Easing.exp) };

/** Hold and drag are one gesture, which ends once. Moves stay on the UI thread; `panX` is negative towards the field. */
export function useHoldGesture(enabled: boolean, onEvent: (event: HoldEvent) => void) {
  const held = useSharedValue(0);
  const panX = useSharedValue(0);
  const panY = useSharedValue(0);
  const drag = useSharedValue(NO_DRAG);

  const gesture = useMemo(() => {
    const springBack = () => {
      'worklet';
      panX.set(withTiming(0, SPRING_BACK));
      panY.set(withTiming(0, SPRING_BACK));
    };
    // A cancelled touch tells so first. The end alone may count as failed on iPhones, too, when a still finger is lifted.
    const end = (event: HoldEvent) => {
      'worklet';
      held.set(withTiming(0));
      springBack();
      if (!drag.get().outcome) scheduleOnRN(onEvent, event);
    };
    return Gesture.Pan()
      .withTestId('hold-to-record')
      .enabled(enabled)
      .hitSlop(BUTTON_SLOP)
      .activateAfterLongPress(HOLD_DELAY)
      .onStart(() => {
        drag.set(NO_DRAG);
        held.set(withTiming(1));
        scheduleOnRN(onEvent, 'hold');
      })
      .onUpdate(({ translationX, translationY }) => {
        const before = drag.get();
        if (before.outcome) return;
        const dx = isRTL ? -translationX : translationX;
        const next = followDrag(before, dx, translationY);
        drag.set(next);
        if (next.outcome || next.directionLock !== before.directionLock) springBack();
        if (next.outcome) scheduleOnRN(onEvent, next.outcome);
        else if (next.directionLock === 'x') panX.set(dx);
        else if (next.directionLock === 'y') panY.set(translationY);
      })
      .onTouchesCancelled(() => end('interrupt'))
      .onEnd(() => end('release'));
  }, [drag, enabled, held, onEvent, panX, panY]);

  return { gesture, held, panX, panY };
}
