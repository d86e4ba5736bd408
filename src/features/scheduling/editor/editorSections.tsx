import { StyleSheet, View } from 'react-native';
import { SvgIds } from '@/components/icons/Icon';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { CheckboxLabel } from '@/components/inputs/Checkbox';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { defaultLayoutAnimation } from '@/components/motion/animations';
import { AppTheme, colors, spacing } from '@/components/theme';
import { formatTime } from '@/domain/dates/localizedDates';
import { EmployeeSelectButton } from '@/features/employees/views';
import { InstructionsManager, JobInstructionList, type OnUpload } from '@/features/instructions/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getJobs } from '@/store/selectors/getters';
import { Tips } from '@/store/tips';
import { ScheduleInstructionList } from '../sections/ScheduleInstructionList';
import { ScheduleTime } from '../sections/ScheduleTime';
import type { EditorEvent, ScheduleForm } from './editorState';
import { ScheduleTip } from './ScheduleTip';

interface SectionProps {
  /** The form's while it is edited, else the stored schedule's. */
  values: ScheduleForm;
  editable: boolean;
  send: (event: EditorEvent) => void;
}

export const TimesSection = ({ values, editable, send }: SectionProps) => (
  <ScheduleTip tip={Tips.SCHEDULE_TIME} disabled={!editable}>
    {editable ? (
      <View style={styles.times}>
        <ModalTextInput
          svgId={SvgIds.clock}
          placeholder={t('timeSheet:start_time')}
          value={formatTime(values.startTime)}
          onPress={() => send({ type: 'open', dialog: 'START_TIME' })}
          containerStyle={AppTheme.flex}
        />
        <ModalTextInput
          svgId={SvgIds.clock}
          placeholder={t('timeSheet:end_time')}
          value={formatTime(values.endTime)}
          onPress={() => send({ type: 'open', dialog: 'END_TIME' })}
          containerStyle={AppTheme.flex}
        />
      </View>
    ) : (
      <View style={AppTheme.rowBetween}>
        <ScheduleTime date={values.startTime} subtitle={t('timeSheet:start_time')} />
        {!!values.endTime && (
          <ScheduleTime
            date={values.endTime}
            subtitle={t('timeSheet:end_time')}
            timeContainerStyle={AppTheme.flexEnd}
          />
        )}
      </View>
    )}
  </ScheduleTip>
);

export function JobAndPeopleSection({ values, editable, send, isPicking }: SectionProps & { isPicking: boolean }) {
  const job = useAppSelector((state) => getJobs(state)[values.jobId]);
  const pickEmployees = () => send({ type: 'open', dialog: 'EMPLOYEE' });
  return (
    <View style={styles.fields}>
      {(editable || !!values.jobId || !!values.address) && (
        <ScheduleTip tip={Tips.SCHEDULE_JOB} disabled={!editable}>
          {(editable || !!values.jobId) && (
            <ModalTextInput
              placeholder={t('common:job')}
              svgId={SvgIds.job}
              value={job?.name ?? ''}
              editable={editable}
              onPress={() => send({ type: 'open', dialog: 'JOB' })}
            />
          )}
          {(editable || !!values.address) && (
            <ModalTextInput
              placeholder={t('timeSheet:address')}
              svgId={SvgIds.location}
              iconColor={colors.red}
              autoCorrect={false}
              value={values.address ?? ''}
              editable={editable}
              onChangeText={(address) => send({ type: 'change', fields: { address } })}
            />
          )}
        </ScheduleTip>
      )}
      <ScheduleTip tip={Tips.SCHEDULE_EMPLOYEES} disabled={!editable}>
        {editable && values.employeeIds.length === 0 ? (
          <ButtonSmall
            lightStyle
            svgId={SvgIds.employee}
            label={t('common:add_employees')}
            onPress={pickEmployees}
            style={styles.add}
          />
        ) : (
          <EmployeeSelectButton
            ids={values.employeeIds}
            active={isPicking}
            editable={editable}
            onPress={pickEmployees}
          />
        )}
      </ScheduleTip>
    </View>
  );
}

interface TasksSectionProps extends SectionProps {
  scheduleId?: string | null;
  date: string;
  onChatOpen: () => void;
  onUpload: OnUpload;
}

export function TasksSection({ values, editable, send, scheduleId, date, onChatOpen, onUpload }: TasksSectionProps) {
  const { jobId, showJobNotes, instructions } = values;
  const jobHasNotes = useAppSelector((state) => Boolean(getJobs(state)[jobId]?.notes?.length));
  if (!editable && !instructions?.length && !showJobNotes) return null;

  const toggleJobNotes = () => {
    defaultLayoutAnimation();
    send({ type: 'change', fields: { showJobNotes: !showJobNotes } });
  };
  const list = { showCompletion: true, ListEmptyComponent: null, onChatOpen };
  return (
    <View style={styles.tasks}>
      {editable && jobHasNotes && (
        <CheckboxLabel label={t('scheduling:show_job_notes')} active={Boolean(showJobNotes)} onPress={toggleJobNotes} />
      )}
      {showJobNotes && jobHasNotes && <JobInstructionList {...list} jobId={jobId} hideReply={editable} />}
      {editable ? (
        <ScheduleTip tip={Tips.SCHEDULE_NOTES}>
          <InstructionsManager
            instructions={instructions}
            onUpload={onUpload}
            onInstructionsChange={(changed) => send({ type: 'change', fields: { instructions: changed } })}
          />
        </ScheduleTip>
      ) : (
        <ScheduleInstructionList {...list} selectedScheduleId={scheduleId} date={date} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  times: { flexDirection: 'row', gap: spacing('lg') },
  fields: { gap: spacing('lg') },
  add: { alignSelf: 'flex-start' },
  tasks: { gap: spacing('sm') },
});
