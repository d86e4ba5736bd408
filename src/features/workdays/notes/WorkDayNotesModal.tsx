import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { Spinner } from '@/components/feedback/Spinner';
import { Avatar } from '@/components/people/Avatar';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize, spacing } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Instruction } from '@/domain/records/instruction';
import type { Employee } from '@/domain/records/people';
import type { WorkDay } from '@/domain/records/workDay';
import { mergeLists } from '@/domain/utils/mergeChanges';
import { getWorkDayNotes, getWorkDayNotesWithContent } from '@/domain/workDays/notes';
import { createNewInstruction } from '@/features/instructions';
import { InstructionsManager, useSaveAfterUploads } from '@/features/instructions/views';
import { t } from '@/i18n';

interface WorkDayNotesModalProps {
  visible: boolean;
  onRequestClose: () => void;
  notes?: WorkDay['notes'];
  employee?: Employee | null;
  date?: string | null;
  /** Gets the notes that have content: when one is deleted or its pictures change, and at the close if any was touched. */
  onNotesChange: (notes: Instruction[]) => void;
  disableStatusBarChange?: boolean;
}

/** Edits the notes of a work day. Saving them is the owner's business. */
export const WorkDayNotesModal = withFreshStart(function NotesSheet(props: WorkDayNotesModalProps) {
  const { visible, onRequestClose, notes, employee, date, onNotesChange, disableStatusBarChange } = props;
  const { bottom } = useSafeAreaInsets();
  const [opened] = useState(() => {
    const stored = getWorkDayNotes(notes || null);
    return stored.length > 0 ? stored : [createNewInstruction()];
  });
  const [list, setList] = useState(opened);
  // What others write meanwhile joins the list, or its owner would take it for deleted.
  const [held, setHeld] = useState(notes);
  if (notes !== held) {
    setHeld(notes);
    setList(mergeLists(getWorkDayNotes(notes), getWorkDayNotes(held), list, 'id'));
  }
  const report = (next: Instruction[]) => onNotesChange(getWorkDayNotesWithContent(next));

  // Also when the sheet goes with its screen: what was typed must not be lost.
  const onClosed = useEffectEvent(() => list !== opened && report(list));
  useEffect(() => (visible ? () => void onClosed() : undefined), [visible]);

  // The work day may be saved right after. On a dead line, a second press goes on without the picture.
  const { onUpload, uploading, waiting, requestSave } = useSaveAfterUploads(onRequestClose, visible);
  const leave = waiting ? onRequestClose : requestSave;
  const header = () => (
    <ModalTitleHeader title={t('common:workday_notes')} HeaderRight={waiting && <Spinner />} onRequestClose={leave} />
  );

  return (
    <FullBottomSheetModal
      visible={visible}
      onRequestClose={onRequestClose}
      onLeave={leave}
      // A drag closes at once. Its content keeps the gesture: the sheet would draw it anew, in the middle of an upload.
      enablePanDownToClose={!uploading}
      enableContentPanningGesture
      disableStatusBarChange={disableStatusBarChange}
      headerComponent={header}
    >
      <View style={[styles.body, { paddingBottom: bottom + spacing('lg') }]}>
        <EmployeeDateHeader employee={employee} date={date} />
        <InstructionsManager
          disableAssignedEmployees
          instructions={list}
          onUpload={onUpload}
          addMessage={t('common:add_new_note')}
          placeholder={t('common:write_a_note')}
          onInstructionsChange={(next, mayWait) => {
            setList(next);
            if (!mayWait) report(next);
          }}
        />
      </View>
    </FullBottomSheetModal>
  );
});

/** Whose day the sheet is about. */
function EmployeeDateHeader({ employee, date }: Pick<WorkDayNotesModalProps, 'employee' | 'date'>) {
  if (!employee || !date) return null;
  const day = localizedMoment(date);
  return (
    <View style={[AppTheme.row, styles.row]}>
      <View style={AppTheme.alignCenter}>
        <Text style={AppTheme.titleExtraLarge}>{day.format('DD')}</Text>
        <Text style={AppTheme.textSmallMeta}>{day.format('MMM')}</Text>
      </View>
      <Avatar user={employee} size={avatarSize('md')} />
      <Text numberOfLines={1} style={[AppTheme.textLarge, styles.name]}>
        {employee.name}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  body: { gap: spacing('lg'), padding: spacing('lg') },
  row: { gap: spacing('md') },
  name: { flexShrink: 1 },
});
