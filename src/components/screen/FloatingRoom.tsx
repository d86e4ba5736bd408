import { createContext, type ReactNode, use, useEffect, useState } from 'react';

const WidthContext = createContext(0);
const SetWidthContext = createContext((_width: number) => {});

/** Around a screen, whose floating buttons tell here how wide they are together: what floats beside them keeps clear. */
export function FloatingRoom({ children }: { children?: ReactNode }) {
  const [width, setWidth] = useState(0);
  return (
    <SetWidthContext value={setWidth}>
      <WidthContext value={width}>{children}</WidthContext>
    </SetWidthContext>
  );
}

/** The width of the screen's floating buttons; 0 while there are none. */
export const useButtonsWidth = (): number => use(WidthContext);

/** For the buttons: tells their width, which is taken back when they go. */
export function useTellWidth(): (width: number) => void {
  const tell = use(SetWidthContext);
  useEffect(() => () => tell(0), [tell]);
  return tell;
}
