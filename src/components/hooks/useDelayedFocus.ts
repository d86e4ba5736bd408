import { useEffect, useLayoutEffect, useRef } from 'react';
import { Platform, TextInput } from 'react-native';

/**
 * The ref of a field that takes the focus when it appears. Android opens no keyboard for one that asks at once. Whoever has gone to
 * another field by then stays there: what they type would go into this one.
 */
export function useDelayedFocus(takesFocus = true) {
  const field = useRef<TextInput>(null);
  const before = useRef<ReturnType<typeof findFocused>>(null);
  // Nobody can have gone anywhere before this runs, but the dialog around the field may not be visible yet.
  useLayoutEffect(() => {
    before.current = findFocused();
  }, [takesFocus]);
  useEffect(() => {
    if (!takesFocus) return;
    const takeFocus = () => {
      const focused = findFocused();
      if (!focused || focused === before.current) field.current?.focus();
    };
    const timer = setTimeout(takeFocus, Platform.OS === 'android' ? 100 : 0);
    return () => clearTimeout(timer);
  }, [takesFocus]);
  return field;
}

/** The field that is typed in. Browsers know only the name that phones have given up. */
export const findFocused = () =>
  Platform.OS === 'web' ? TextInput.State.currentlyFocusedField() : TextInput.State.currentlyFocusedInput();
