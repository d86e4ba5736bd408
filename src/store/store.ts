import { AppState } from 'react-native';
import { createStore } from './createStore';
import { createPersistor } from './persistence/persistor';
import { openStorage } from './persistence/storage';

/** All shared state of the app, made once, when the app loads. */
export const store = createStore();

/** Begins to restore the stored state at once. */
export const persistor = createPersistor(store, openStorage('v11'));

AppState.addEventListener('change', (appState) => {
  if (appState !== 'active') persistor.flush();
});
