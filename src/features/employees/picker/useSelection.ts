import { useCallback, useState } from 'react';
import { useOnChange, useUpdatedRef } from '@/components/hooks/hooks';
import { toggleId } from '@/domain/utils/collections';
import { useAppSelector } from '@/store/hooks';
import { isEverybodyLoaded, makeUserCache } from '@/store/selectors';

export interface SelectionProps {
  /** The new selection, and after a press on a row that member's id. */
  onSelect: (ids: string[], pressedId?: string) => void;
  /** Makes the picker controlled. */
  selectedIds?: readonly string[] | null;
  /** Copied again whenever it is another list. */
  initialIds?: readonly string[] | null;
  /** Presses build a choice of their own, starting empty, which "Confirm" hands back. */
  withConfirmButton?: boolean;
}

const NONE: string[] = [];

/** Which members are ticked, and when the caller hears of it. */
export function useSelection({ onSelect, selectedIds, initialIds, withConfirmButton }: SelectionProps) {
  const [local, setLocal] = useState<readonly string[]>(initialIds ?? NONE);
  const [pending, setPending] = useState(NONE);
  useOnChange(initialIds, () => setLocal(initialIds ?? NONE));
  const users = useAppSelector(makeUserCache);
  const isLoaded = useAppSelector(isEverybodyLoaded);
  const chosen = withConfirmButton ? pending : (selectedIds ?? local);
  // Whoever was deleted for good has no row to be taken off by, and goes with the next press.
  const marked = isLoaded ? chosen.filter((id) => id in users) : chosen;

  const replace = (...selection: Parameters<SelectionProps['onSelect']>) => {
    if (withConfirmButton) return setPending(selection[0]);
    setLocal(selection[0]);
    onSelect(...selection);
  };
  // One function for the picker's life, so that a press re-renders one row.
  const latest = useUpdatedRef((id: string) => replace(toggleId(marked, id, withConfirmButton ? 'first' : 'last'), id));
  const toggle = useCallback((id: string) => latest.current(id), [latest]);

  const discard = () => setPending(NONE);
  const confirm = () => {
    onSelect([...pending]);
    discard();
  };
  return { marked, toggle, replace, confirm, discard };
}
