import type { ReactNode } from 'react';

export interface PageProps {
  isInFront: boolean;
  children: ReactNode;
}

/** A screen with its header. Phones tell a screen reader of a new one by themselves. */
export const Page = ({ children }: PageProps) => children;
