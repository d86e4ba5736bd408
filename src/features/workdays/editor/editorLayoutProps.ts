import type { ReactNode } from 'react';
import type { OnLocation } from '../location/useLocationSearch';

export interface EditorLayoutProps {
  top: ReactNode;
  bottom: ReactNode;
  isRunning: boolean;
  /** With it a map stands between the two panels. */
  onLocation?: OnLocation;
}
