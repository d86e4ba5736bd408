import { createContext } from 'react';

/** True while the form around is being saved: it takes no changes then, which would be lost when it closes. */
export const SavingContext = createContext(false);
