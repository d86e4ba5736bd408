import type { ReactNode } from 'react';

/** Phones keep one layout. */
export const useOneHost = (content: ReactNode): { slot: ReactNode; outlet?: ReactNode } => ({ slot: content });
