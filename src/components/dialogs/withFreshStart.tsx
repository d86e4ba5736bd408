import { type ComponentType, useEffect, useRef } from 'react';
import { useOpenings } from './useOpenings';

/** What whoever opens a dialog hands it. */
export interface DialogFrame {
  visible: boolean;
  onRequestClose: () => void;
}

/** For a form that holds its state above its dialog: each opening starts it afresh, and a closed one may still fade out. */
export function withFreshStart<Props extends { visible: boolean }>(Form: ComponentType<Props>) {
  return function WithFreshStart(props: Props) {
    const openings = useOpenings(props.visible);
    return openings > 0 ? <Form key={openings} {...props} /> : null;
  };
}

/** Tells a late answer whether its form is still the one on show. */
export function useIsOpen(visible: boolean): () => boolean {
  const isOpen = useRef(visible);
  useEffect(() => {
    isOpen.current = visible;
    return () => {
      isOpen.current = false;
    };
  }, [visible]);
  return () => isOpen.current;
}
