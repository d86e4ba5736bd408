import { useState } from 'react';
import { useAlert } from './alert';
import { alertCommonError } from '@/domain/platform/alerts';
import { t } from '@/i18n';

/** Whether a write is under way, and what runs one: it shows a failure, and tells whether there was none. */
export function useWrite() {
  const alert = useAlert();
  const [busy, setBusy] = useState(false);
  const write = async (run: () => Promise<unknown>): Promise<boolean> => {
    setBusy(true);
    try {
      await run();
      return true;
    } catch {
      alertCommonError(alert, t);
      return false;
    } finally {
      setBusy(false);
    }
  };
  return [busy, write] as const;
}
