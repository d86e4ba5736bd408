import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { useOnChange } from '@/components/hooks/hooks';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { Schedule } from '@/domain/records/schedule';
import { JobInstructionList } from '@/features/instructions/views';
import { t } from '@/i18n';
import { useOpenedSchedule } from '../editor/useOpenedSchedule';
import { ScheduleInstructionList } from '../sections/ScheduleInstructionList';

interface InstructionsModalProps extends DialogFrame {
  schedule?: Schedule | null;
  date: string;
}

/** The tasks of a schedule on a day, to read and to tick off. */
export const InstructionsModal = withFreshStart(function InstructionsModal(props: InstructionsModalProps) {
  const { visible, onRequestClose } = props;
  const { bottom } = useSafeAreaInsets();
  // The planner under the sheet goes on at midnight, in the middle of a night shift.
  const [{ schedule, date }] = useState(props);
  // Where somebody else has edited this day, the list under the sheet shows the tasks that count now.
  const { problem } = useOpenedSchedule(schedule?.id, date);
  useOnChange(problem, (now) => now === 'replaced' && onRequestClose());

  const list = { showCompletion: true, ListEmptyComponent: null, onChatOpen: onRequestClose };
  const header = () => <ModalTitleHeader isSnapping title={t('common:tasks')} onRequestClose={onRequestClose} />;
  return (
    <FullBottomSheetModal
      isSnapping
      visible={visible}
      onRequestClose={onRequestClose}
      onLeave={onRequestClose}
      headerComponent={header}
    >
      <View style={[styles.body, { paddingBottom: bottom + spacing('lg') }]}>
        {schedule?.showJobNotes && !!schedule.jobId && <JobInstructionList {...list} jobId={schedule.jobId} />}
        <ScheduleInstructionList {...list} selectedScheduleId={schedule?.id} date={date} />
      </View>
    </FullBottomSheetModal>
  );
});

const styles = StyleSheet.create({
  body: { gap: spacing('sm'), paddingHorizontal: HORIZONTAL_PADDING, paddingTop: spacing('lg') },
});
