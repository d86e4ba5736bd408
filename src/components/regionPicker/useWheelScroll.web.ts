import { Keyboard, StyleSheet } from 'react-native';
import { useWebOnScroll } from '../hooks/hooks';
import type { WheelScroll } from './useWheelScroll';

/** The browser tells of no drags, but of what causes them. */
export function useWheelScroll({ offset, onHold, onRest }: WheelScroll) {
  const onScroll = useWebOnScroll({
    onScroll: ({ nativeEvent }) => offset.set(nativeEvent.contentOffset.y),
    onScrollEnd: onRest,
  });
  return {
    onScroll,
    scrollEventThrottle: 16,
    onWheel: onHold,
    onTouchMove: () => {
      onHold();
      Keyboard.dismiss();
    },
    style: [StyleSheet.absoluteFill, snapping],
  };
}

/** Turning on past the last row must not move what lies behind. */
const snapping: object = { scrollSnapType: 'y mandatory', overscrollBehavior: 'contain' };
