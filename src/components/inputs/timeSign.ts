import type { TextInputKeyPressEvent } from 'react-native';

/** Whether the sign between hours and minutes was typed, as in "7:30" and "7h30". It goes into no field. */
export function takeTimeSign(event: TextInputKeyPressEvent): boolean {
  const { key = '', ctrlKey, metaKey }: Partial<KeyboardEvent> = event.nativeEvent;
  const isTyped = /^[:h]$/i.test(key) && !ctrlKey && !metaKey;
  if (isTyped) event.preventDefault();
  return isTyped;
}
