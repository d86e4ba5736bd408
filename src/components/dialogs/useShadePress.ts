import { useState } from 'react';

const DOUBLE_TAP = 500;

/** A double tap on what opens a dialog must not close it at once: its shade hears presses only once it has lain there a while. */
export function useShadePress(onPress: (() => void) | undefined): (() => void) | undefined {
  const [since] = useState(Date.now);
  return onPress && (() => Date.now() - since > DOUBLE_TAP && onPress());
}
