import { createContext } from 'react';
import type { LayoutRectangle } from 'react-native';
import type { TipId } from '@/store/tips';
import type { TipHole } from './tipHole';

export interface TipRequest extends TipId {
  hole: TipHole;
  /** The dialog around the control, in the window's coordinates. */
  frame?: LayoutRectangle;
  /** Of the dimming. */
  color?: string;
}

export const TutorialOverlayContext = createContext({ setTutorialOverlay: (_request: TipRequest) => {} });
