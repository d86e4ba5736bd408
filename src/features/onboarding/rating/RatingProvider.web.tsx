import type { ReactNode } from 'react';

/** The browser has no store to rate the app in. */
export const RatingProvider = ({ children }: { children: ReactNode }) => children;
