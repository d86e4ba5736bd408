import type { AppDispatch } from '@/store/dispatch';

/** What the device tells of its connection; null while it does not know yet. */
export interface Connection {
  isConnected: boolean | null;
  isInternetReachable?: boolean | null;
}

/** Passes on whether the app is online, only when that changes. */
export function createNetworkReports(dispatch: AppDispatch, needsInternet: boolean) {
  let last: boolean | undefined;
  return ({ isConnected, isInternetReachable }: Connection): void => {
    const connected = isConnected === true && !(needsInternet && isInternetReachable === false);
    if (connected === last) return;
    last = connected;
    dispatch({ type: 'NETWORK_STATUS_CHANGE', connected });
  };
}
