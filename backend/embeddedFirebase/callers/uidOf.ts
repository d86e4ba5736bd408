import type { Caller } from '../contracts';

/** Nothing for the server's own code, and for whoever is not signed in. */
export const uidOf = (caller: Caller) => (caller === null || caller === 'admin' ? '' : caller.sub);
