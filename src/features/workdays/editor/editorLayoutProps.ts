import type { ReactNode } from 'react';
import type { LocationResult } from '../location/useGeoPosition';

export interface EditorLayoutProps {
  top: ReactNode;
  bottom: ReactNode;
  isRunning: boolean;
  /** With it a map stands between the two panels. */
  onLocationFound?: (result: LocationResult) => void;
}
