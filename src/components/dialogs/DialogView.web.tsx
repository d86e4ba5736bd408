import { type RefObject, useEffect, useId, useRef, useState } from 'react';
import { View } from 'react-native';
import { DialogTitleContext } from './dialogTitle';
import type { DialogViewProps } from './dialogViewProps';
import { useEndOfDoubleTap } from './doubleTaps';
import { moveFocus } from './focusOrder';
import { useBackCloses } from './useBackCloses';
import { useCloseWithScreen } from './useCloseWithScreen';
import { useUpdatedRef } from '../hooks/hooks';
import { ModalLayer, useIsTopLayer } from '../hosts/ModalLayer';
import { recoverFocus } from '../hosts/pageFocus';
import { surface } from '../theme/surface';

/** The outermost view of a dialog: the keyboard's focus moves into it, stays there and returns when it closes. */
export function DialogView(props: DialogViewProps) {
  return (
    <ModalLayer active={props.active}>
      <Frame {...props} />
    </ModalLayer>
  );
}

function Frame({ active, role = 'dialog', label, onRequestClose, onLeave, style, children }: DialogViewProps) {
  const box = useRef<View>(null);
  const titleId = useId();
  const isList = role === 'menu' || role === 'listbox';
  useFocusInside(box, active, isList);
  const leave = onLeave ?? onRequestClose;
  useDialogKeys(box, { active, isList, leave });
  useBackCloses(active, leave);
  useCloseWithScreen(active, onRequestClose);
  useDeafOnceClosed(box, active);
  useEndOfDoubleTap(active);
  // The dialog itself has the focus only until Tab moves on, without a ring around the window.
  return (
    <DialogTitleContext value={titleId}>
      <View
        {...(!isList && {
          role,
          'aria-modal': true,
          'aria-label': label,
          'aria-labelledby': label ? undefined : titleId,
        })}
        {...surface({ focus: 'none' })}
        ref={box}
        tabIndex={-1}
        pointerEvents={active ? 'box-none' : 'none'}
        style={style}
      >
        {children}
      </View>
    </DialogTitleContext>
  );
}

function useFocusInside(box: RefObject<View | null>, active: boolean, isList: boolean) {
  // Read while drawing: a field that takes the focus by itself has it before any effect runs.
  const [opening, setOpening] = useState<Opening>({ active: false, focused: null });
  if (active !== opening.active) setOpening({ active, focused: active ? document.activeElement : opening.focused });
  const { focused } = opening;
  const isTop = useUpdatedRef(useIsTopLayer());

  useEffect(() => {
    const dialog = box.current;
    if (!active || !(dialog instanceof HTMLElement)) return;
    if (!dialog.contains(document.activeElement)) {
      dialog.focus({ preventScroll: true });
      if (isList) moveFocus(dialog, 1);
    }
    // What has the focus may give way to something else, such as the next step of a form.
    const changes = new MutationObserver(() => {
      if (document.activeElement === document.body && isTop.current()) dialog.focus({ preventScroll: true });
    });
    changes.observe(dialog, { childList: true, subtree: true });
    return () => {
      changes.disconnect();
      const isFree = document.activeElement === document.body || dialog.contains(document.activeElement);
      if (isFree && focused instanceof HTMLElement) focused.focus({ preventScroll: true });
      // What opened it may be gone with its screen.
      recoverFocus(dialog);
    };
  }, [active, box, isList, focused, isTop]);
}

interface Opening {
  active: boolean;
  /** What had the focus before. */
  focused: Element | null;
}

/** A dialog that fades out still lies under the mouse: a double click's second press must neither act nor take the focus. */
function useDeafOnceClosed(box: RefObject<View | null>, active: boolean) {
  useEffect(() => {
    const dialog = box.current;
    if (active || !(dialog instanceof HTMLElement)) return;
    const ignore = (event: MouseEvent) => {
      event.stopPropagation();
      event.preventDefault();
    };
    dialog.addEventListener('mousedown', ignore, true);
    dialog.addEventListener('click', ignore, true);
    return () => {
      dialog.removeEventListener('mousedown', ignore, true);
      dialog.removeEventListener('click', ignore, true);
    };
  }, [active, box]);
}

interface Keys {
  active: boolean;
  /** The arrow keys move from row to row. */
  isList: boolean;
  leave?: () => void;
}

function useDialogKeys(box: RefObject<View | null>, keys: Keys) {
  const latest = useUpdatedRef({ ...keys, isTop: useIsTopLayer() });
  const { active } = keys;
  useEffect(() => {
    if (!active) return;
    const down = (event: KeyboardEvent) => {
      const { isTop, isList, leave } = latest.current;
      const dialog = box.current;
      if (event.isComposing || !isTop() || !(dialog instanceof HTMLElement)) return;
      if (event.key === 'Escape') leave?.();
      else if (event.key === 'Tab') moveFocus(dialog, event.shiftKey ? -1 : 1);
      else if (isList && event.key === 'ArrowDown') moveFocus(dialog, 1);
      else if (isList && event.key === 'ArrowUp') moveFocus(dialog, -1);
      else return;
      event.preventDefault();
    };
    // Fields keep their keys from rising to the page, so they are heard on their way down.
    document.addEventListener('keydown', down, true);
    return () => document.removeEventListener('keydown', down, true);
  }, [active, box, latest]);
}
