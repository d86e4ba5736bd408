import type { GestureResponderEvent, ViewProps } from 'react-native';
import { isStrayTap } from './doubleTaps';

/** For the view around the whole app: it takes the stray taps, so that nothing inside hears them. */
export const tapGuard: ViewProps = {
  onStartShouldSetResponderCapture: ({ nativeEvent }: GestureResponderEvent) =>
    isStrayTap({ x: nativeEvent.pageX, y: nativeEvent.pageY, time: nativeEvent.timestamp }),
};
