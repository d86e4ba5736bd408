/** The browser's bars are its own. */
export const createBarsFollower = (): ((route: string) => void) => () => {};
