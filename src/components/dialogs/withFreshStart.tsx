import { type ComponentType, createContext, type ReactNode, use, useEffect, useReducer, useRef } from 'react';
import { SavingContext } from '../inputs/savingContext';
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
    if (openings === 0) return null;
    return (
      <Opening key={openings}>
        <Form {...props} />
      </Opening>
    );
  };
}

/** Changes how many writes of this opening's form are under way, or wait. */
const CountSavesContext = createContext((_change: 1 | -1) => {});

function Opening({ children }: { children: ReactNode }) {
  const [saves, count] = useReducer((sum: number, change: 1 | -1) => sum + change, 0);
  return (
    <CountSavesContext value={count}>
      <SavingContext value={saves > 0}>{children}</SavingContext>
    </CountSavesContext>
  );
}

/** Until the save has ended, the form takes no changes: they would be lost when it closes. */
export function useSaving(isSaving: boolean): void {
  const count = use(CountSavesContext);
  useEffect(() => {
    if (!isSaving) return undefined;
    count(1);
    return () => count(-1);
  }, [count, isSaving]);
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
