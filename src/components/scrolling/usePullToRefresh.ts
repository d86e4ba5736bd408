import { useEffect, useMemo, useRef, useState } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useUpdatedRef } from '../hooks/hooks';
import { judgeTouch, pullDistance, REFRESH_ACTIVE_DISTANCE, REFRESH_PAN_DISTANCE } from './pullToRefresh';

const ANIMATION_CONFIG = { duration: 400, easing: Easing.out(Easing.circle) };
/** However long the owner's reload takes. */
const REFRESH_TIME = 1400;

/** The pull that moves a list down and starts its refresh. It runs beside the list's own scrolling. */
export function usePullToRefresh(onRefresh?: () => unknown) {
  const scrollPosition = useSharedValue(0);
  const pan = useSharedValue(0);
  const panOffset = useSharedValue(0);
  const firstTouch = useSharedValue({ x: 0, y: 0 });
  const panEnabled = useSharedValue(0);
  const isReadyToRefresh = useSharedValue(false);
  const isRefreshing = useSharedValue(0);
  const [refreshing, setRefreshing] = useState(false);

  const reload = useUpdatedRef(onRefresh);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const isEnabled = typeof onRefresh === 'function';
  const gesture = useMemo(() => {
    const handleRefresh = () => {
      try {
        reload.current?.();
      } catch (error) {
        // The list has to spring back whatever becomes of the reload.
        console.error(error);
      }
      setRefreshing(true);
      isRefreshing.set(1);
      timer.current = setTimeout(() => {
        setRefreshing(false);
        pan.set(withTiming(0, ANIMATION_CONFIG, () => isRefreshing.set(0)));
      }, REFRESH_TIME);
    };

    const pull = Gesture.Pan()
      .withTestId('pull')
      .enabled(isEnabled)
      .manualActivation(true)
      .failOffsetY([-1, REFRESH_PAN_DISTANCE])
      .onTouchesDown(({ changedTouches: [touch] }) => {
        if (touch) firstTouch.set({ x: touch.absoluteX, y: touch.absoluteY });
      })
      .onTouchesMove(({ changedTouches: [touch, second] }, state) => {
        if (!touch || second) return;
        const verdict = judgeTouch({
          touch: { x: touch.absoluteX, y: touch.absoluteY },
          firstTouch: firstTouch.get(),
          scrollPosition: scrollPosition.get(),
          isRefreshing: isRefreshing.get() === 1,
          isPulling: panEnabled.get() === 1,
        });
        if (!verdict) return;
        panEnabled.set(verdict === 'start' ? 1 : 0);
        if (verdict === 'start') state.activate();
        else state.fail();
      })
      .onTouchesUp(() => panEnabled.set(0))
      .onStart(() => panOffset.set(pan.get()))
      .onUpdate(({ absoluteY }) => {
        const distance = pullDistance(panOffset.get(), absoluteY - firstTouch.get().y);
        pan.set(distance);
        isReadyToRefresh.set(distance >= REFRESH_PAN_DISTANCE);
      })
      .onEnd(() => {
        const isReady = isReadyToRefresh.get();
        panEnabled.set(0);
        pan.set(withTiming(isReady ? REFRESH_ACTIVE_DISTANCE : 0, ANIMATION_CONFIG));
        isReadyToRefresh.set(false);
        if (isReady) scheduleOnRN(handleRefresh);
      });
    return Gesture.Simultaneous(pull, Gesture.Native().requireExternalGestureToFail(pull));
    // The animated values never change.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [isEnabled]);

  const listStyle = useAnimatedStyle(() => ({ transform: [{ translateY: pan.get() }] }));
  return { gesture, scrollPosition, listStyle, pan, isRefreshing, refreshing };
}
