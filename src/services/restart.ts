import { reloadAppAsync } from 'expo';

/** Starts the app anew, as if it had been opened again. */
export const restartApp = (): Promise<void> => reloadAppAsync();
