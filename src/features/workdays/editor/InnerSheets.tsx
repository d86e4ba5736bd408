/*
 * Holds the windows that open over the editor: date, job, notes, break and task history. Which of
 * them shows is read from state.sheet, so at most one is visible at a time. Simple choices go back
 * through dispatch, while changes that belong to the saved day go through saves. The break window
 * differs from the rest: it serves two sheets, waits until the form itself is open, and is left
 * through saves instead of a plain hide.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { useLastValue } from '@/components/hooks/hooks';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { DateSelectModal } from '@/features/calendar/views';
import { JobPickerModal } from '@/features/jobs/views';
import { WorkDayTaskHistoryModal } from '@/features/tasks/views';
import { t } from '@/i18n';
import { LunchTimeModal } from '../inputs/LunchTimeModal';
import { WorkDayBreaksInput } from '../inputs/WorkDayBreaksInput';
import { WorkDayNotesModal } from '../notes/WorkDayNotesModal';
import { nameMoment } from '../provider/findDoubt';
import type { Sheet } from './editorState';
import type { Editor } from './useEditor';
import type { Saves } from './useSaves';
import { enteredRuns, getDuration } from './workDayErrors';

/** What opens over the editor. */
export function InnerSheets({ editor, saves }: { editor: Editor; saves: Saves }) {
  const { state, dispatch, company, job } = editor;
  const { workDay } = state;
  // Gives a window its visibility and its way to close, both tied to the same sheet name, so the
  // two cannot drift apart.
  const control = (sheet: Sheet) => ({
    visible: state.sheet === sheet,
    onRequestClose: () => dispatch({ type: 'hide', sheet }),
  });
  const date = control('date');
  // A break asked for on its own and one asked for because of a clock-out share a window; they
  // differ in the message above it.
  const asksBreak = state.sheet === 'break' || state.sheet === 'clockOutBreak';
  // It stays the same while it fades out.
  const { sheet, pressed } = useLastValue(asksBreak ? state : undefined) ?? state;
  // A window that opened together with the form would lie below it.
  const [isFormOpen, setFormOpen] = useState(false);
  // A timeout without delay still runs after this render is done, so the break window becomes
  // visible in a later one. If the editor goes away sooner, the timer is cleared.
  useEffect(() => {
    const timer = setTimeout(() => setFormOpen(true));
    return () => clearTimeout(timer);
  }, []);
  // Leaving goes through saves.leaveBreak, since a clock-out may be waiting for the answer and
  // hiding the sheet would not settle that.
  const breakEntry = { visible: asksBreak && isFormOpen, onRequestClose: saves.leaveBreak };
  const endedMessage = sheet === 'clockOutBreak' ? t('work_day:break_of_ended') : undefined;
  // A waiting press comes first and is named by its time; the text for an ended shift shows only
  // without one, and a plain break sheet has no message.
  const breakMessage = pressed ? t('work_day:break_of_press', { time: nameMoment(pressed.time) }) : endedMessage;

  // With showBreakTimes the breaks are entered as times, otherwise as minutes, and each form has
  // its own submit in saves. The task history gets the day as it stands while the clock runs; for
  // other days the duration is worked out from what is entered now.
  return (
    <>
      <DateSelectModal
        formatted
        dayPressUpdates
        visible={date.visible}
        onClose={date.onRequestClose}
        date={workDay.date}
        setDate={(day) => dispatch({ type: 'date', day })}
      />
      <JobPickerModal
        {...control('job')}
        selectedJob={job}
        jobPicked={(picked) => saves.changeDetails({ jobId: picked?.id ?? '' })}
      />
      <WorkDayNotesModal
        {...control('notes')}
        disableStatusBarChange
        notes={workDay.notes}
        employee={editor.user}
        date={workDay.date}
        onNotesChange={(notes) => saves.changeDetails({ notes })}
      />
      {company.showBreakTimes ? (
        <AppCenterModal
          {...breakEntry}
          headerComponent={() => (
            <ModalTitleHeader title={t('common:breaks')} onRequestClose={breakEntry.onRequestClose} />
          )}
        >
          <View style={styles.breaks}>
            {breakMessage && <Text style={[AppTheme.textMeta, styles.message]}>{breakMessage}</Text>}
            <WorkDayBreaksInput editor={editor} emptyMessage={pressed && t('work_day:enter_break_times')} />
            <AppButton highlighted title={t('common:submit')} onPress={saves.submitBreakTimes} />
          </View>
        </AppCenterModal>
      ) : (
        <LunchTimeModal
          visible={breakEntry.visible}
          onClose={breakEntry.onRequestClose}
          lunchTime={workDay.lunchTime}
          message={breakMessage}
          onSubmit={saves.submitBreak}
        />
      )}
      <WorkDayTaskHistoryModal
        {...control('tasks')}
        t={t}
        workDay={editor.timerActive ? workDay : { ...workDay, duration: getDuration(state, company) }}
        entered={enteredRuns(state)}
        taskIds={job?.tasks}
        onWorkDayUpdate={saves.changeDetails}
      />
    </>
  );
}

const styles = StyleSheet.create({
  breaks: { gap: spacing('lg'), padding: spacing('lg'), paddingTop: 0 },
  message: { paddingTop: spacing('sm') },
});
