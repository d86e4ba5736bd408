import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, useIsOpen, withFreshStart } from '@/components/dialogs/withFreshStart';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { CheckboxLabel } from '@/components/inputs/Checkbox';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { AppTheme, spacing } from '@/components/theme';
import { formatInvoiceDate } from '@/domain/invoices/settings';
import { delayedAlert } from '@/domain/platform/alerts';
import type { DateRange } from '@/domain/records/dateRange';
import type { InvoiceLineItem } from '@/domain/records/invoice';
import { DateRangeSelectModal } from '@/features/calendar/views';
import { EmployeeSelect, EmployeeSelectButton } from '@/features/employees/views';
import { JobPickerModal } from '@/features/jobs/views';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getJobs, isAdmin } from '@/store/selectors';
import { loadLaborHours } from '../operations/loadLaborHours';
import { ConfirmSheet } from './ConfirmSheet';

interface LoadLaborHoursModalProps extends DialogFrame {
  onSave: (items: InvoiceLineItem[]) => void;
}

/** Turns the recorded work of some days into lines. */
export const LoadLaborHoursModal = withFreshStart(function LoadLaborHours(props: LoadLaborHoursModalProps) {
  const { onSave, ...sheet } = props;
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const admin = useAppSelector(isAdmin);
  const userId = useAppSelector((state) => getActiveUser(state).id ?? '');
  const [range, setRange] = useState<DateRange>();
  const [changedSide, setChangedSide] = useState<keyof DateRange>('start');
  // Members who are no admins can load only their own work.
  const [employees, setEmployees] = useState(admin ? [] : [userId]);
  const [jobId, setJobId] = useState<string>();
  const [taxable, setTaxable] = useState(false);
  const job = useAppSelector((state) => (jobId ? getJobs(state)[jobId] : undefined));
  const { busy: loading, write } = useFormWrite(sheet);
  const isOpen = useIsOpen(sheet.visible);
  const rangePicker = useRef<ModalHandle>(null);
  const [pickingJob, togglePickingJob] = useModalState();
  const [pickingEmployees, togglePickingEmployees] = useModalState();

  const confirm = async () => {
    if (!range) return;
    const choice = { range, employees, jobs: jobId ? [jobId] : [], taxable };
    await write(async () => {
      const { lines, gaps } = await dispatch(loadLaborHours(choice));
      // Whoever has closed the sheet meanwhile does not want them.
      if (!isOpen()) return;
      onSave(lines);
      if (gaps.length > 0) delayedAlert(alert, t('common:labor_hours'), gaps.join('\n'));
    });
  };
  const pickRange = (picked: DateRange) => {
    setRange(picked);
    rangePicker.current?.close();
  };
  return (
    <ConfirmSheet
      {...sheet}
      title={t('common:labor_hours')}
      confirmDisabled={!range}
      loading={loading}
      onConfirm={confirm}
    >
      <View style={styles.dates}>
        {(['start', 'end'] as const).map((side) => (
          <ModalTextInput
            key={side}
            svgId={SvgIds.calendar}
            placeholder={t(`common:${side}_date`)}
            value={range ? formatInvoiceDate(range[side]) : ''}
            onPress={() => {
              setChangedSide(side);
              rangePicker.current?.open();
            }}
            containerStyle={AppTheme.flex}
          />
        ))}
      </View>
      <ModalTextInput
        svgId={SvgIds.job}
        placeholder={t(jobId ? 'common:job' : 'common:include_all_jobs')}
        value={job?.name ?? ''}
        onPress={togglePickingJob(true)}
      />
      <EmployeeSelectButton
        inline
        ids={employees}
        avatarSize={25}
        editable={admin}
        active={pickingEmployees}
        placeholder={t(employees.length > 0 ? 'Screen_Title:employees' : 'common:include_all_employees')}
        onPress={togglePickingEmployees(true)}
      />
      <CheckboxLabel label={t('invoices:taxable')} active={taxable} onPress={() => setTaxable(!taxable)} />
      <DateRangeSelectModal ref={rangePicker} range={range} side={changedSide} onConfirm={pickRange} />
      <JobPickerModal
        disableNewJob
        visible={pickingJob}
        selectedJob={job}
        jobPicked={(picked) => setJobId(picked?.id)}
        onRequestClose={togglePickingJob(false)}
      />
      <EmployeeSelect
        showOwner
        showDeletedEmployees
        visible={pickingEmployees}
        selectedIds={employees}
        onSelect={setEmployees}
        onRequestClose={togglePickingEmployees(false)}
      />
    </ConfirmSheet>
  );
});

const styles = StyleSheet.create({ dates: { flexDirection: 'row', gap: spacing('lg') } });
