import { type TouchEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { SwipeDownProps } from './SwipeDown';

const DISTANCE = 100;

/** Content that fills its parent and reports a swipe that went down far enough. */
export function SwipeDown({ enabled, onSwipe, children }: SwipeDownProps) {
  const start = useRef<number | undefined>(undefined);
  const handlers = {
    onTouchStart: ({ touches, target }: TouchEvent) => {
      start.current = canScrollUp(target) ? undefined : touches[0]?.pageY;
    },
    onTouchEnd: ({ changedTouches }: TouchEvent) => {
      const touch = changedTouches[0];
      if (touch && start.current !== undefined && touch.pageY - start.current > DISTANCE) onSwipe?.();
    },
  };
  const touches: object = enabled ? handlers : {};
  return (
    <View pointerEvents="box-none" style={StyleSheet.absoluteFill} {...touches}>
      {children}
    </View>
  );
}

/** Then the finger moves what it touches, not the window. */
function canScrollUp(touched: EventTarget): boolean {
  for (let element = touched instanceof Element ? touched : null; element; element = element.parentElement) {
    if (element.scrollTop > 0) return true;
  }
  return false;
}
