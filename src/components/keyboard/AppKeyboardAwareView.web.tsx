import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import type { AppKeyboardAwareViewProps } from './AppKeyboardAwareView';

/** Content in the middle of the window, which keeps to the middle of what the keyboard leaves free of it. */
export function AppKeyboardAwareView({ style, children }: AppKeyboardAwareViewProps) {
  const box = useRef<View>(null);
  const shift = useKeyboardShift();
  useEffect(() => {
    // The box is lower now, and may have cut off the field that the keyboard is for, or the line under it.
    const field = document.activeElement;
    if (shift && box.current instanceof HTMLElement && box.current.contains(field)) {
      field?.parentElement?.scrollIntoView({ block: 'nearest' });
    }
  }, [shift]);
  return (
    <View ref={box} style={[style, shift !== 0 && { transform: [{ translateY: shift }] }]}>
      {children}
    </View>
  );
}

/** How far the middle of what can be seen lies below the middle of the window. */
function useKeyboardShift(): number {
  const [shift, setShift] = useState(readShift);
  useEffect(() => {
    const { visualViewport } = window;
    const follow = () => setShift(readShift());
    visualViewport?.addEventListener('resize', follow);
    visualViewport?.addEventListener('scroll', follow);
    return () => {
      visualViewport?.removeEventListener('resize', follow);
      visualViewport?.removeEventListener('scroll', follow);
    };
  }, []);
  return shift;
}

function readShift(): number {
  const { visualViewport } = window;
  // Two fingers zoom to a part of the window: nothing may move away from under them.
  if (!visualViewport || visualViewport.scale !== 1) return 0;
  return Math.round(visualViewport.offsetTop + (visualViewport.height - document.documentElement.clientHeight) / 2);
}
