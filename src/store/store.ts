import { AppState, Platform } from 'react-native';
import { createStore } from './createStore';
import { createPersistor } from './persistence/persistor';
import { openStorage } from './persistence/storage';
import { getActiveUser } from './selectors/getters';
import { selectNavigationStack } from './selectors/navigationStack';
import { keepTabCompany } from './tabCompany';
import { keepTabDays } from './tabDays';

/** All shared state of the app, made once, when the app loads. */
export const store = createStore();

/** Begins to restore the stored state at once. */
export const persistor = createPersistor(store, openStorage('v11'));
void persistor.restored.then(() => {
  keepTabCompany(store);
  keepTabDays(store);
});

AppState.addEventListener('change', (appState) => {
  if (appState !== 'active') persistor.flush();
});
if (Platform.OS === 'web') window.addEventListener('pagehide', persistor.flushLast);

// Whoever opens the app again right after a sign-in, a welcome, a change of company or a view as somebody else finds it there.
const readPlace = () => {
  const state = store.getState();
  return [selectNavigationStack(state), getActiveUser(state).id, state.company.welcomeOwner].join();
};
let place = readPlace();
store.subscribe(() => {
  const next = readPlace();
  if (next === place) return;
  place = next;
  persistor.flush();
});
