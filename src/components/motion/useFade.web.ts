import { useEffect, useState } from 'react';
import type { ViewStyle } from 'react-native';
import { useUpdatedRef } from '../hooks/hooks';
import type { Fade } from './useFade';

/** Fades something in and out and keeps it drawn until it cannot be seen any more. */
export function useFade(visible: boolean, { fadeIn = 200, fadeOut = 200, onGone }: Fade = {}) {
  const [drawn, setDrawn] = useState(visible);
  if (visible && !drawn) setDrawn(true);
  const [shown, setShown] = useState(false);
  const latest = useUpdatedRef({ fadeOut, onGone });

  useEffect(() => {
    if (visible) {
      // The browser needs to have drawn it clear before it can fade in.
      const frame = requestAnimationFrame(() => setShown(true));
      return () => cancelAnimationFrame(frame);
    }
    if (!drawn) return;
    const timer = setTimeout(() => {
      setDrawn(false);
      setShown(false);
      latest.current.onGone?.();
    }, latest.current.fadeOut);
    return () => clearTimeout(timer);
  }, [visible, drawn, latest]);

  const transition: object = { transitionProperty: 'opacity', transitionDuration: `${visible ? fadeIn : fadeOut}ms` };
  const fadeStyle: ViewStyle = { opacity: shown && visible ? 1 : 0, ...transition };
  return { drawn, fadeStyle };
}
