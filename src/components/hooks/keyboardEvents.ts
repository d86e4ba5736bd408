import { Platform } from 'react-native';
import { KeyboardEvents } from 'react-native-keyboard-controller';

export { KeyboardEvents };

/** Where a dialog opens over the keyboard, Android tells only that it has gone. */
export function onKeyboardHide(listener: () => void): () => void {
  const names =
    Platform.OS === 'android' ? (['keyboardWillHide', 'keyboardDidHide'] as const) : ['keyboardWillHide' as const];
  const events = names.map((name) => KeyboardEvents.addListener(name, listener));
  return () => events.forEach((event) => event.remove());
}
