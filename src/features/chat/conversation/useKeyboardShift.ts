import { useEffect } from 'react';
import { Platform } from 'react-native';
import { AndroidSoftInputModes, KeyboardController } from 'react-native-keyboard-controller';
import { Easing, useSharedValue, withTiming } from 'react-native-reanimated';
import { useKeyboardState } from '@/components/hooks/hooks';

const RISE = { duration: 300, easing: Easing.out(Easing.exp) };
const FALL = { duration: 250 };

/** Lifts a view over the keyboard, less the room that lies under the view anyway. */
export function useKeyboardShift(roomBelow: number, isActive: boolean) {
  const { keyboardHeight } = useKeyboardState();
  const shift = useSharedValue(0);
  const lift = Math.max(0, keyboardHeight - roomBelow);
  useEffect(() => shift.set(withTiming(-lift, lift > 0 ? RISE : FALL)), [shift, lift]);

  useEffect(() => {
    if (!isActive || Platform.OS !== 'android') return;
    KeyboardController.setInputMode(AndroidSoftInputModes.SOFT_INPUT_ADJUST_RESIZE);
    return () => KeyboardController.setDefaultMode();
  }, [isActive]);

  return { shift, keyboardHeight };
}
