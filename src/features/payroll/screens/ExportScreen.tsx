import { type RouteProp, useIsFocused, useRoute } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { useWindowDimensions } from 'react-native';
import { EmailLottie, type EmailLottieHandle } from '@/components/animations/EmailLottie';
import { useAlert } from '@/components/dialogs/alert';
import { Screen } from '@/components/drawer/Screen';
import { useOnChange } from '@/components/hooks/hooks';
import { CardPage } from '@/components/screen/CardPage';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { useAppSelector } from '@/store/hooks';
import { ExportForm } from './export/ExportForm';
import { ExportSending, ExportSent, SentButtons } from './export/progress';
import { useExportForm } from './export/useExportForm';

const ANIMATION_SIZE = 225;

/** The form of a timesheet report, and how its request stands. That is in the store: it runs on when the user leaves. */
export function ExportScreen() {
  const alert = useAlert();
  const isFocused = useIsFocused();
  const { width } = useWindowDimensions();
  const form = useExportForm(useRoute<RouteProp<Routes, 'export-timesheets'>>().params);
  const isLoading = useAppSelector((state) => state.workDays.exportLoading);
  const sent = useAppSelector((state) => state.workDays.exportSuccess);
  const error = useAppSelector((state) => state.workDays.exportError);
  useOnChange(error, () => {
    if (error && isFocused) alert(t('work_day:export_error_title'), t('work_day:export_error_message'));
  });

  const animation = useRef<EmailLottieHandle>(null);
  useEffect(() => {
    if (isLoading) animation.current?.playLoading();
    else if (sent) animation.current?.playSuccess();
    else animation.current?.reset();
  }, [isLoading, sent]);

  return (
    <Screen title={t('common:export_timesheets')}>
      <CardPage>
        {!isLoading && !sent && <ExportForm form={form} />}
        {isLoading && <ExportSending format={form.format} dateRange={form.dateRange} email={form.email} />}
        {sent && <ExportSent {...sent} />}
        <EmailLottie ref={animation} size={Math.min(ANIMATION_SIZE, 0.7 * width)} />
        {sent && <SentButtons file={sent.file} />}
      </CardPage>
    </Screen>
  );
}
