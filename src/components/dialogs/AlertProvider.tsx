import type { ReactNode } from 'react';
import { Alert } from 'react-native';
import { t } from '@/i18n';
import { AlertContext, type ShowAlert } from './alert';

const alert: ShowAlert = (title, message, buttons = [{ text: t('common:ok') }]) => Alert.alert(title, message, buttons);
const systemAlert = { alert };

export function AlertProvider({ children }: { children: ReactNode }) {
  return <AlertContext value={systemAlert}>{children}</AlertContext>;
}
