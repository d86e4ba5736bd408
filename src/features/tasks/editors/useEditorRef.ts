import { type Ref, useImperativeHandle } from 'react';
import { useSheet } from '@/components/hooks/useSheet';

export interface EditorHandle<Item> {
  /** Without an item, a new one is made. */
  open: (item?: Item) => void;
  close: () => void;
}

/** For an editor that its owner opens through a reference. */
export function useEditorRef<Item>(ref: Ref<EditorHandle<Item>> | undefined) {
  const { open, subject, modal } = useSheet<Item | undefined>();
  const { onRequestClose: close } = modal;
  useImperativeHandle(ref, () => ({ open, close }), [open, close]);
  return { item: subject, sheet: modal };
}
