import { type ReactNode, useEffect, useState } from 'react';
import { HeaderSlot } from '../dialogs/ModalTitleHeader';

type Header = () => ReactNode;

/**
 * The presenter wants a component where owners give a function, often a new one with every draw. One component for
 * the sheet's life keeps what the header holds: the focus and the text of a search field.
 */
export function useSheetHandle(header: Header | undefined) {
  const [handle] = useState(createHandle);
  useEffect(() => handle.draw(header), [handle, header]);
  return header ? handle.Handle : null;
}

function createHandle() {
  let current: Header | undefined;
  let redraw: (() => void) | undefined;

  function Handle() {
    const [, setDraws] = useState(0);
    useEffect(() => {
      redraw = () => setDraws((draws) => draws + 1);
      redraw();
      return () => {
        redraw = undefined;
      };
    }, []);
    return <HeaderSlot value="sheet">{current?.()}</HeaderSlot>;
  }

  const draw = (header: Header | undefined) => {
    current = header;
    redraw?.();
  };
  return { Handle, draw };
}
