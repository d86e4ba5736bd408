import type { AppAction } from '../actions';
import type { RootState } from '../rootReducer';

export const STATE_RESTORED = 'STATE_RESTORED';

export interface RestoreAction {
  type: typeof STATE_RESTORED;
  state: RootState;
}

type RootReducer<Action> = (state: RootState | undefined, action: Action) => RootState;

/** Lets the state come back from the device in one step, past the slices. */
export function restorable(reducer: RootReducer<AppAction>): RootReducer<AppAction | RestoreAction> {
  return (state, action) => (action.type === STATE_RESTORED ? action.state : reducer(state, action));
}
