/** Starts the app anew, as if it had been opened again. */
export const restartApp = async (): Promise<void> => window.location.reload();
