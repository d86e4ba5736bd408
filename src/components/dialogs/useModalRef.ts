import { type Ref, useImperativeHandle, useMemo, useState } from 'react';

export interface ModalHandle {
  open: () => void;
  close: () => void;
}

/** For a modal that its parent opens through a reference. */
export function useModalRef(ref: Ref<ModalHandle> | undefined) {
  const [visible, setVisible] = useState(false);
  const handle = useMemo<ModalHandle>(() => ({ open: () => setVisible(true), close: () => setVisible(false) }), []);
  useImperativeHandle(ref, () => handle, [handle]);
  return { visible, ...handle };
}
