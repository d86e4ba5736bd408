import { createContext } from 'react';
import type { TipId } from '@/store/tips';
import type { TipHole } from './tipHole';

export interface TipRequest extends TipId {
  hole: TipHole;
  /** Of the dimming. */
  color?: string;
}

export const TutorialOverlayContext = createContext({ setTutorialOverlay: (_request: TipRequest) => {} });
