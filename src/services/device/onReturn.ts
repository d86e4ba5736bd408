import { AppState } from 'react-native';

/** Calls back whenever the person comes back to the app. Returns what stops it. */
export function onReturn(callback: () => void): () => void {
  const states = AppState.addEventListener('change', (state) => state === 'active' && callback());
  return () => states.remove();
}
