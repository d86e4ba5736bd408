import { useOnChange } from '@/components/hooks/hooks';
import { useToast } from '@/components/feedback/toast';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';

/** Tells of records that could not be loaded, whichever screen asked for them. Draws nothing but toasts. */
export const ToastManager = () => {
  const toast = useToast();
  const hasNoHistory = useAppSelector(({ workDays }) => Boolean(workDays.jobHistoryError));
  useOnChange(hasNoHistory, (failed) => failed && toast.show(t('common:failed_to_load')));
  const hasNoChats = useAppSelector(({ chatMessaging }) => Boolean(chatMessaging.chatHistoryError));
  useOnChange(hasNoChats, (failed) => failed && toast.show(t('common:network_error_toast')));
  return null;
};
