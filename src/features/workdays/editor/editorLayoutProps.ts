import type { ReactNode } from 'react';
import type { OnLocation } from '../location/useLocationSearch';

export interface EditorLayoutProps {
  top: ReactNode;
  bottom: ReactNode;
  /** Stays at the foot of the sheet, while the rest scrolls where it must. */
  foot: ReactNode;
  isRunning: boolean;
  /** With it a map stands between the two panels. */
  onLocation?: OnLocation;
  /** How often a press has found something missing: the first field that is marked then comes into view. */
  refusals: number;
}
