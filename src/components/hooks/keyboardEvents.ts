import { KeyboardEvents } from 'react-native-keyboard-controller';

export { KeyboardEvents };

/** Where a dialog opens over the keyboard, Android tells only that it has gone. */
export function onKeyboardHide(listener: () => void): () => void {
  const events = (['keyboardWillHide', 'keyboardDidHide'] as const).map((name) =>
    KeyboardEvents.addListener(name, listener),
  );
  return () => events.forEach((event) => event.remove());
}
