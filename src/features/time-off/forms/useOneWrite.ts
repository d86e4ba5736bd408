import { useRef, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { alertCommonError, presentAlert } from '@/domain/platform/alerts';
import { t } from '@/i18n';

/** What a failure is called in the "errors" texts. */
type Failure = 'request_not_submitted' | 'approval_not_submitted' | 'policy_not_saved';

/**
 * For a form with several buttons that write: which of them is at work, and what runs its write. That shows a failure,
 * tells whether there was none, and does nothing while another write is under way.
 */
export function useOneWrite<Kind extends string>() {
  const alert = useAlert();
  const [running, setRunning] = useState<Kind>();
  // A second press can come before the render that shows the first.
  const isBusy = useRef(false);
  const write = async (kind: Kind, run: () => Promise<unknown>, failure?: Failure): Promise<boolean> => {
    if (isBusy.current) return false;
    isBusy.current = true;
    setRunning(kind);
    try {
      await run();
      return true;
    } catch {
      if (failure) presentAlert(alert, t(`errors:${failure}_title`), t(`errors:${failure}_message`), t);
      else alertCommonError(alert, t);
      return false;
    } finally {
      isBusy.current = false;
      setRunning(undefined);
    }
  };
  return [running, write] as const;
}
