import { useAlert } from '@/components/dialogs/alert';
import type { Lookup } from '@/i18n';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { useAppSelector } from '@/store/hooks';
import { deAuth } from '../operations/signOut';

/** Signs the person out once they have confirmed it. `event` tells the analytics where they asked for it. */
export function useAskToLogOut(t: Lookup, event: 'log_out' | 'mcs_log_out'): () => void {
  const alert = useAlert();
  const isUnsent = useAppSelector(({ workDays }) => workDays.unsent?.waiting.some(({ offline }) => offline));
  return () => {
    void logFirebaseEvent(event);
    alert(t('setting:logout'), t(isUnsent ? 'setting:logout_unsent' : 'setting:logout_alert_text'), [
      { text: t('common:no') },
      { text: t('common:yes'), onPress: () => void deAuth() },
    ]);
  };
}
