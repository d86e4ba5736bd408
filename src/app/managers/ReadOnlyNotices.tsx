import { type ReactNode, useMemo } from 'react';
import { AlertContext, type ShowAlert, useAlert } from '@/components/dialogs/alert';
import { ToastContext, type ToastControl, useToast } from '@/components/feedback/toast';
import { wasJustRefused } from '@/services/server/writeLock';

const TITLE = 'Read only';
const MESSAGE = 'Nothing is saved or sent while you view the app as somebody else.';

/** A screen blames the network for a save that the write lock refused. Its alert or toast gets the true reason instead. */
export function ReadOnlyNotices({ children }: { children: ReactNode }) {
  const alert = useAlert();
  const { show } = useToast();
  const alerts = useMemo<{ alert: ShowAlert }>(
    () => ({
      alert: (title, message, ...rest) =>
        wasJustRefused() ? alert(TITLE, MESSAGE, ...rest) : alert(title, message, ...rest),
    }),
    [alert],
  );
  const toasts = useMemo<ToastControl>(
    () => ({ show: (text, position) => show(wasJustRefused() ? MESSAGE : text, position) }),
    [show],
  );
  return (
    <AlertContext value={alerts}>
      <ToastContext value={toasts}>{children}</ToastContext>
    </AlertContext>
  );
}
