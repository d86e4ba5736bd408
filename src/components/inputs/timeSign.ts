import type { TextInputKeyPressEvent } from 'react-native';

/** Whether the sign between hours and minutes was typed, as in "7:30" and "7h30". It goes into no field. */
export function takeTimeSign(event: TextInputKeyPressEvent): boolean {
  const isTyped = /^[:h]$/i.test(event.nativeEvent.key);
  if (isTyped) event.preventDefault();
  return isTyped;
}
