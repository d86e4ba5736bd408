import { Linking } from 'react-native';
import { useAlert } from '@/components/alert';
import type { Lookup } from '@/i18n';
import { settings } from '@/settings';

/** Begins a message to the support, or tells the address where there is no mail app. */
export function useSupportMail(t: Lookup): () => void {
  const alert = useAlert();
  return () => {
    Linking.openURL(`mailto:${settings.SUPPORT_EMAIL}`).catch(() =>
      alert(t('errors:link_to_mail_title'), t('errors:link_to_mail_message')),
    );
  };
}
