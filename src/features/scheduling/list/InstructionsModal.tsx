import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { useLastValue } from '@/components/hooks/hooks';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { Schedule } from '@/domain/records/schedule';
import { JobInstructionList } from '@/features/instructions/views';
import { t } from '@/i18n';
import { ScheduleInstructionList } from '../sections/ScheduleInstructionList';

interface InstructionsModalProps {
  visible: boolean;
  onRequestClose: () => void;
  schedule?: Schedule | null;
  date: string;
}

/** The tasks of a schedule on a day, to read and to tick off. */
export const InstructionsModal = memo(function InstructionsModal(props: InstructionsModalProps) {
  const { visible, onRequestClose, date } = props;
  const { bottom } = useSafeAreaInsets();
  // The opener forgets the schedule while the sheet is still on its way out.
  const schedule = useLastValue(props.schedule ?? undefined);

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
