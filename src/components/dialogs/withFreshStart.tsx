import { type ComponentType, createContext, type ReactNode, useEffect, useRef, useState } from 'react';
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

/** How the form of this opening says that it is being saved. */
export const SetSavingContext = createContext((_isSaving: boolean) => {});

function Opening({ children }: { children: ReactNode }) {
  const [isSaving, setSaving] = useState(false);
  return (
    <SetSavingContext value={setSaving}>
      <SavingContext value={isSaving}>{children}</SavingContext>
    </SetSavingContext>
  );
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
