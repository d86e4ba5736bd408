import { useCallback, useState } from 'react';

/** A sheet and what it was opened on, which it keeps while it closes. */
export function useSheet<Subject = void>() {
  const [{ visible, subject }, setSheet] = useState<{ visible: boolean; subject?: Subject }>({ visible: false });
  const open = useCallback((opened: Subject) => setSheet({ visible: true, subject: opened }), []);
  const onRequestClose = useCallback(() => setSheet((sheet) => ({ ...sheet, visible: false })), []);
  return { open, subject, modal: { visible, onRequestClose } };
}
