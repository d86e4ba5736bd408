import { MINUTE_MS } from '@/domain/dates/dates';

/** How the loading of one list stands. A list without an entry counts as `initialListState`. */
export interface ListState {
  /** A load marked as a refresh is running. */
  loading: boolean;
  error: string | null;
  /** The list has been loaded at least once. */
  valid: boolean;
}

export const initialListState: ListState = { loading: false, error: null, valid: false };

type ListStateUpdater = (state?: ListState) => ListState;

export function listStateLoadingUpdater({ refresh }: { refresh?: boolean }): ListStateUpdater {
  return (state = initialListState) => ({ ...state, loading: Boolean(refresh), error: null });
}

export function listStateSuccessUpdater(): ListStateUpdater {
  return (state = initialListState) => ({ ...state, valid: true, loading: false });
}

export function listStateFailureUpdater({ error }: { error: string }): ListStateUpdater {
  return (state = initialListState) => ({ ...state, loading: false, error });
}

/** A list loaded this recently reloads without showing as loading. */
export function hasRecentlyLoaded(lastLoaded: number | string | null | undefined): boolean {
  return Boolean(lastLoaded) && Date.now() - Number(lastLoaded) < 10 * MINUTE_MS;
}

/** How one operation of a slice stands. */
export interface RequestState {
  loading?: boolean;
  error?: string | null;
  success?: boolean;
}

/** Follows an operation under a key of a slice: its request, success and failure actions. */
export function simpleLoadingState<Key extends string, State extends Record<Key, RequestState>>(
  state: State,
  action: { type: string; error?: string },
  key: Key,
  request: string,
  success: string,
  failure: string,
): State {
  switch (action.type) {
    case request:
      return { ...state, [key]: { loading: true, error: null, success: false } };
    case success:
      return { ...state, [key]: { loading: false, success: true } };
    case failure:
      return { ...state, [key]: { loading: false, error: action.error } };
    default:
      return state;
  }
}
