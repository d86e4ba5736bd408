import { AppState } from 'react-native';
import { createStore } from './createStore';
import { createPersistor } from './persistence/persistor';
import { openStorage } from './persistence/storage';
import { selectNavigationStack } from './selectors/navigationStack';

/** All shared state of the app, made once, when the app loads. */
export const store = createStore();

/** Begins to restore the stored state at once. */
export const persistor = createPersistor(store, openStorage('v11'));

AppState.addEventListener('change', (appState) => {
  if (appState !== 'active') persistor.flush();
});

// Whoever opens the app again right after a sign-in or a change of company finds it there.
let stack = selectNavigationStack(store.getState());
store.subscribe(() => {
  const next = selectNavigationStack(store.getState());
  if (next === stack) return;
  stack = next;
  persistor.flush();
});
