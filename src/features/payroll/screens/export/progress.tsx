import { Platform, StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, iconSize, spacing } from '@/components/theme';
import { ExportFormats } from '@/domain/constants';
import { dayjs } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import type { ServerFileResult } from '@/domain/records/file';
import { useFileTransfer } from '@/components/media/useFileTransfer';
import { t } from '@/i18n';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch } from '@/store/hooks';

interface ReportProps {
  format: ExportFormats;
  dateRange: DateRange;
}

export const ExportSending = ({ email, ...report }: ReportProps & { email: string }) => (
  <Progress {...report} title={t('export:loading_title', { email })} message={t('export:loading_message')} />
);

export const ExportSent = (sent: { email: string; payPeriod: DateRange; file: ServerFileResult }) => (
  <Progress
    format={sent.file.type.endsWith('/pdf') ? ExportFormats.PDF : ExportFormats.CSV}
    dateRange={sent.payPeriod}
    title={sent.file.unsent ? t('export:unsent_title') : t('export:success_title', { email: sent.email })}
    message={sent.file.unsent ? t('export:unsent_message', { email: sent.email }) : t('export:success_message')}
  />
);

export function SentButtons({ file }: { file: ServerFileResult }) {
  const dispatch = useAppDispatch();
  const { deliver } = useFileTransfer();
  const isWeb = Platform.OS === 'web';
  return (
    <View style={[AppTheme.section, styles.buttons]}>
      <AppButton
        highlighted
        icon={isWeb ? SvgIds.download : SvgIds.share}
        title={t(isWeb ? 'common:download_file' : 'common:share_file')}
        onPress={() => void deliver(file)}
      />
      <AppButton title={t('common:back')} onPress={() => dispatch({ type: ActionTypes.EXPORT_AGAIN })} />
    </View>
  );
}

function Progress({ format, dateRange, title, message }: ReportProps & { title: string; message: string }) {
  const dates = [dateRange.start, dateRange.end].map((day) => dayjs(day).format('MMM DD YYYY'));
  return (
    <View role="alert" style={[AppTheme.section, styles.progress]}>
      <View style={[AppTheme.greyArea, AppTheme.row, styles.file]}>
        <Icon svgId={SvgIds[format]} size={iconSize('lg')} />
        <Text style={[AppTheme.subtitle, styles.name]}>{`${dates.join(' - ')} Timesheets`}</Text>
      </View>
      <Text role="heading" aria-level={2} style={[AppTheme.titleExtraLarge, styles.words]}>
        {title}
      </Text>
      <Text style={[AppTheme.textMediumMeta, styles.words]}>{message}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  progress: { alignItems: 'center', gap: spacing('sm'), paddingTop: spacing('xxl') },
  file: { maxWidth: '100%', gap: spacing('md'), marginBottom: spacing('lg') },
  name: { flexShrink: 1 },
  words: { ...AppTheme.centerText, maxWidth: '100%' },
  buttons: { gap: spacing('sm') },
});
