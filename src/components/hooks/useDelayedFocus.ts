import { useEffect, useRef } from 'react';
import { Platform, type TextInput } from 'react-native';

/** The ref of a field that takes the focus when it appears. Android opens no keyboard for one that asks at once. */
export function useDelayedFocus(takesFocus = true) {
  const field = useRef<TextInput>(null);
  useEffect(() => {
    if (!takesFocus) return;
    const timer = setTimeout(() => field.current?.focus(), Platform.OS === 'android' ? 100 : 0);
    return () => clearTimeout(timer);
  }, [takesFocus]);
  return field;
}
