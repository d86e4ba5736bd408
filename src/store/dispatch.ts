import type { AppAction } from './actions';
import type { RootState } from './rootReducer';

export interface AppDispatch {
  <Result>(thunk: AppThunk<Result>): Result;
  /** Not generic on purpose: so a field that the action does not have is refused. */
  (action: AppAction): AppAction;
}

/** An asynchronous action. Dispatching it returns what it returns. */
export type AppThunk<Result = void> = (dispatch: AppDispatch, getState: () => RootState) => Result;
