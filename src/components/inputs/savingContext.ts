import { createContext } from 'react';

/** True while the form around is being saved. Its fields take no text then, which would be lost when the form closes. */
export const SavingContext = createContext(false);
