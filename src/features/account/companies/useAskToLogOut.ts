import { useAlert } from '@/components/alert';
import type { Lookup } from '@/i18n';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { deAuth } from '../operations/signOut';

/** Signs the person out once they have confirmed it. */
export function useAskToLogOut(t: Lookup): () => void {
  const alert = useAlert();
  return () => {
    void logFirebaseEvent('mcs_log_out');
    alert(t('setting:logout'), t('setting:logout_alert_text'), [
      { text: t('common:no') },
      { text: t('common:yes'), onPress: () => void deAuth() },
    ]);
  };
}
