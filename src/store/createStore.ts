import { applyMiddleware, legacy_createStore } from 'redux';
import { thunk } from 'redux-thunk';
import type { AppDispatch } from './dispatch';
import { restorable } from './persistence/restorable';
import rootReducer, { type RootState } from './rootReducer';

export function constructMiddleware() {
  return [thunk];
}

/** The app has one store; tests make their own. */
export function createStore(preloadedState?: RootState) {
  return legacy_createStore(
    restorable(rootReducer),
    preloadedState,
    applyMiddleware<AppDispatch>(...constructMiddleware()),
  );
}

export type AppStore = ReturnType<typeof createStore>;
