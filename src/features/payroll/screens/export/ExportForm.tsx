import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useSheet } from '@/components/hooks/useSheet';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { FormEnd } from '@/components/sheets/FormSheet';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { EmployeeSelect, EmployeeSelectButton } from '@/features/employees/views';
import { JobPickerModal } from '@/features/jobs/views';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getJobs } from '@/store/selectors';
import { listJobNames } from './choices';
import { DateInput, FormatChoice, OpeningField } from './fields';
import { RecentEmails } from './RecentEmails';
import type { ExportFormState } from './useExportForm';

/** The smallest at which the overlap leaves both letters in sight. */
const AVATAR_SIZE = 40;

/** Which days, whom and what a report holds, and where it goes. */
export function ExportForm({ form }: { form: ExportFormState }) {
  const { dateRange, userIds, jobIds, choose } = form;
  const navigation = useAppNavigation();
  const jobs = useAppSelector(getJobs);
  const peoplePicker = useSheet();
  const jobPicker = useSheet();
  const setDay = (end: 'start' | 'end') => (day: string) => choose({ dateRange: { ...dateRange, [end]: day } });
  return (
    <View style={[AppTheme.section, styles.form]}>
      <Question text={t('export:select_timesheets_from_date_range')}>
        <View style={[AppTheme.row, styles.dates]}>
          <DateInput date={dateRange.start} subtitle={t('work_day:start')} setDate={setDay('start')} />
          <Icon svgId={isRTL ? SvgIds.arrowLeft : SvgIds.arrowRight} tint={colors.empty} />
          <DateInput date={dateRange.end} subtitle={t('work_day:end')} setDate={setDay('end')} />
        </View>
      </Question>
      <Question text={t('export:include_these_employees')}>
        <EmployeeSelectButton
          inline
          hideIcon
          ids={userIds}
          avatarSize={AVATAR_SIZE}
          editable={form.mayChoosePeople}
          onPress={() => peoplePicker.open()}
        />
      </Question>
      <Question text={t('export:select_job_desc')}>
        <OpeningField
          svgId={SvgIds.job}
          text={listJobNames(jobIds.flatMap((id) => jobs[id]?.name ?? [])) || t('common:include_all_jobs')}
          onPress={() => jobPicker.open()}
        />
      </Question>
      <Question text={t('export:customize_desc')}>
        <OpeningField
          svgId={SvgIds.list}
          text={t('export:customize')}
          onPress={() => navigation.navigate('customize-export')}
        />
      </Question>
      <Question text={t('export:choose_format')}>
        <FormatChoice format={form.format} onChange={form.setFormat} />
      </Question>
      {/* Nobody sends it without the address in sight. */}
      <FormEnd>
        <ModalTextInput
          svgId={SvgIds.mail}
          placeholder={t('common:email_to_this_address')}
          autoCapitalize="none"
          autoCorrect={false}
          keyboardType="email-address"
          value={form.email}
          error={form.isEmailWrong}
          errorMessage={form.email.trim() && t('translation:auth_invalid_email')}
          onChangeText={form.setEmail}
          containerStyle={styles.address}
        />
        <AppButton highlighted title={t('common:export_report')} onPress={form.send} style={styles.send} />
      </FormEnd>
      <RecentEmails
        emails={form.recent.emails}
        current={form.email}
        onChoose={form.setEmail}
        onRemove={form.recent.remove}
      />

      {form.mayChoosePeople && (
        <EmployeeSelect
          {...peoplePicker.modal}
          showOwner
          showDeletedEmployees
          selectedIds={userIds}
          onSelect={(ids) => choose({ userIds: ids })}
        />
      )}
      <JobPickerModal
        {...jobPicker.modal}
        multiSelect
        disableNewJob
        selectedJobIds={jobIds}
        onJobIdsChanged={(ids) => choose({ jobIds: ids })}
      />
    </View>
  );
}

const Question = ({ text, children }: { text: string; children: ReactNode }) => (
  <View role="group" aria-label={text} style={styles.question}>
    <Text style={AppTheme.inputHeader}>{text}</Text>
    {children}
  </View>
);

const styles = StyleSheet.create({
  form: { gap: spacing('md') },
  question: { gap: spacing('sm') },
  dates: { gap: spacing('xl') },
  address: { marginTop: 0 },
  send: { marginTop: spacing('md') },
});
