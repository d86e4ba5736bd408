import { createContext, use } from 'react';

export const DialogTitleContext = createContext<string | undefined>(undefined);

/** The id that a title takes to name the dialog it stands in. */
export const useDialogTitleId = (): string | undefined => use(DialogTitleContext);
