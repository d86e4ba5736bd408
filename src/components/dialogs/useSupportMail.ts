import { Linking } from 'react-native';
import type { Lookup } from '@/i18n';
import { settings } from '@/settings';
import { useAlert } from './alert';

/**
 * Begins a message to the support; nothing while it has no address. Where there is no mail app, people are told the
 * address: in a dialog, or by `tell`.
 */
export function useSupportMail(t: Lookup, tell?: (message: string) => void): (() => void) | undefined {
  const alert = useAlert();
  if (!settings.SUPPORT_EMAIL) return undefined;
  const showAddress = tell ?? ((message: string) => alert(t('errors:link_to_mail_title'), message));
  return () => {
    Linking.openURL(`mailto:${settings.SUPPORT_EMAIL}`).catch(() => showAddress(t('errors:link_to_mail_message')));
  };
}
