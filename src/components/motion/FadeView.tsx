import { type ReactNode, type Ref, useEffect, useImperativeHandle, useMemo, useRef } from 'react';
import type { ViewProps } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useUpdatedRef } from '../hooks/hooks';

export interface FadeViewHandle {
  fadeIn: () => void;
  fadeOut: () => void;
}

interface FadeViewProps extends Omit<ViewProps, 'children'> {
  /** The time to remove it. */
  onFadeOut?: () => void;
  /** Milliseconds. */
  fadeInDuration?: number;
  fadeOutDuration?: number;
  children?: ReactNode;
  ref?: Ref<FadeViewHandle>;
}

/** Fades in when it is first shown, and out and in again when its owner asks for it. */
export function FadeView(props: FadeViewProps) {
  const { onFadeOut, fadeInDuration = 300, fadeOutDuration = 200, style, ref, ...view } = props;
  const opacity = useSharedValue(0);
  const direction = useRef<'in' | 'out'>(undefined);
  const latest = useUpdatedRef({ onFadeOut, fadeInDuration, fadeOutDuration });

  const handle = useMemo<FadeViewHandle>(() => {
    const ended = () => latest.current.onFadeOut?.();
    return {
      fadeIn() {
        if (direction.current === 'in') return;
        direction.current = 'in';
        opacity.set(withTiming(1, { duration: latest.current.fadeInDuration }));
      },
      fadeOut() {
        if (direction.current === 'out') return;
        direction.current = 'out';
        opacity.set(
          withTiming(0, { duration: latest.current.fadeOutDuration }, (finished) => {
            if (finished) scheduleOnRN(ended);
          }),
        );
      },
    };
  }, [latest, opacity]);
  useImperativeHandle(ref, () => handle, [handle]);
  useEffect(() => handle.fadeIn(), [handle]);

  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.View {...view} style={[fade, style]} />;
}
