import type { AppAction } from '../actions';

export interface NetworkState {
  /** False as well when the connection is known not to reach the internet. */
  connected: boolean;
}

export const initialState: NetworkState = { connected: true };

export function network(state = initialState, action: AppAction): NetworkState {
  return action.type === 'NETWORK_STATUS_CHANGE' ? { connected: action.connected } : state;
}
