import type { ReactNode } from 'react';

/** The browser has no swipe, and a detector would keep texts from being selected. */
export const Swipeable = ({ children }: { children: ReactNode }) => children;
