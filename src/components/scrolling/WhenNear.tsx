import type { ReactNode } from 'react';

export interface WhenNearProps {
  /** About that of the children: the room kept for them meanwhile. */
  height: number;
  children: ReactNode;
}

/**
 * For the items of a long run inside somebody else's scroll view: the browser renders them once they come near the screen, and
 * keeps them. A phone cannot tell, and renders them at once.
 */
export const WhenNear = ({ children }: WhenNearProps): ReactNode => children;
