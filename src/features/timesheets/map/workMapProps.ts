import type { ReactNode } from 'react';
import type { WorkDayMapPoint } from './mapPoints';

export interface WorkMapProps {
  points: readonly WorkDayMapPoint[];
  selectedPoint?: WorkDayMapPoint;
  /** Of the pins. */
  strokeColor?: string;
  /** How much of the map is covered. */
  topPadding?: number;
  bottomPadding?: number;
}

export interface PointsSheetProps {
  /** With each change the sheet gives the map its room back. */
  selectedPoint?: WorkDayMapPoint;
  children: ReactNode;
}

/** Of the window's height, what the sheet covers at rest. */
export const SHEET_SHARE = 0.4;
