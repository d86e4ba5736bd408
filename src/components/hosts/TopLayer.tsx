import type { ReactNode } from 'react';

/** Lies over dialogs as well, which the browser draws beside the app. */
export const TopLayer = ({ children }: { children: ReactNode }) => children;
