import { createContext } from 'react';
import type { DisplayMode } from './clockMaths';

/** The half of the day that a 12-hour entry shows. */
export const DisplayModeContext = createContext<{ mode: DisplayMode; setMode: (mode: DisplayMode) => void }>({
  mode: 'AM',
  setMode: () => {},
});
