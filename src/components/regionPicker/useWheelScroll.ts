/*
 * Feeds the list's scroll position into the shared offset and turns the phone's drag events into
 * hold and rest.
 */
import { type ScrollViewProps, StyleSheet } from 'react-native';
import { type SharedValue, useAnimatedScrollHandler } from 'react-native-reanimated';
import { ITEM_HEIGHT } from './wheel';

export interface WheelScroll {
  offset: SharedValue<number>;
  onHold: () => void;
  onRest: () => void;
}

/** Phones let the wheel snap to its rows and tell when it has come to rest. */
export function useWheelScroll({ offset, onHold, onRest }: WheelScroll) {
  const onScroll = useAnimatedScrollHandler((event) => {
    offset.set(event.contentOffset.y);
  });
  // A drag may end with or without momentum, so both events report rest. Hearing it twice does no
  // harm: restWheel returns the same wheel when nothing has changed.
  return { ...settings, onScroll, onScrollBeginDrag: onHold, onScrollEndDrag: onRest, onMomentumScrollEnd: onRest };
}

const settings = {
  scrollEventThrottle: 16,
  snapToInterval: ITEM_HEIGHT,
  decelerationRate: 'fast',
  keyboardDismissMode: 'on-drag',
  keyboardShouldPersistTaps: 'never',
  style: StyleSheet.absoluteFill,
} as const satisfies ScrollViewProps;
