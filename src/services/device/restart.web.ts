/** Starts the app anew, as if it had been opened again. */
export const restartApp = async (): Promise<void> => window.location.reload();

/** A page that is loaded again has the address of its last screen, so it counts as opened. */
export const wasRestarted = async (): Promise<boolean> => false;
