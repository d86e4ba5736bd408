import { useEffect, useState } from 'react';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useUpdatedRef } from '../hooks/hooks';

export interface Fade {
  /** Milliseconds. */
  fadeIn?: number;
  fadeOut?: number;
  /** Called once it has gone, never for a fade that was turned around. */
  onGone?: () => void;
}

/** Fades something in and out and keeps it drawn until it cannot be seen any more. */
export function useFade(visible: boolean, { fadeIn = 200, fadeOut = 200, onGone }: Fade = {}) {
  const [drawn, setDrawn] = useState(visible);
  if (visible && !drawn) setDrawn(true);
  const opacity = useSharedValue(0);
  const latest = useUpdatedRef({ visible, onGone });

  useEffect(() => {
    const gone = () => {
      if (latest.current.visible) return;
      setDrawn(false);
      latest.current.onGone?.();
    };
    if (visible) opacity.set(withTiming(1, { duration: fadeIn }));
    else if (drawn) {
      opacity.set(
        withTiming(0, { duration: fadeOut }, (finished) => {
          if (finished) scheduleOnRN(gone);
        }),
      );
    }
    // Only a change of visibility starts a fade.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [visible]);

  const fadeStyle = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return { drawn, fadeStyle };
}
