import { createContext } from 'react';

/** Tells the dialog around that something was entered, which a stray press beside it must not lose. */
export const EntryContext = createContext(() => {});

/** For a search: it leaves nothing to lose. */
export const noEntry = () => {};
