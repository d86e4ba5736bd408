import { type ComponentType, useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';

const GUARD = 300;

interface Pressed {
  onPress?: ((event: GestureResponderEvent) => void) | null;
}

/** Drops the presses that follow an accepted one too soon. */
export function withDebouncedPress<Props extends Pressed>(Component: ComponentType<Props>) {
  return function DebouncedPress(props: Props) {
    // It outlives a redraw, which the first press often causes.
    const guarded = useRef(false);
    const onPress = (event: GestureResponderEvent) => {
      if (guarded.current) return;
      guarded.current = true;
      setTimeout(() => {
        guarded.current = false;
      }, GUARD);
      props.onPress?.(event);
    };
    return <Component {...props} onPress={onPress} />;
  };
}
