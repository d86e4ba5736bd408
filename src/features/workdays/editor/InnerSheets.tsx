import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { DateSelectModal } from '@/features/calendar/views';
import { JobPickerModal } from '@/features/jobs/views';
import { WorkDayTaskHistoryModal } from '@/features/tasks/views';
import { t } from '@/i18n';
import { LunchTimeModal } from '../inputs/LunchTimeModal';
import { WorkDayBreaksInput } from '../inputs/WorkDayBreaksInput';
import { WorkDayNotesModal } from '../notes/WorkDayNotesModal';
import type { Sheet } from './editorState';
import type { Editor } from './useEditor';
import type { Saves } from './useSaves';
import { enteredRuns, getDuration } from './workDayErrors';

/** What opens over the editor. */
export function InnerSheets({ editor, saves }: { editor: Editor; saves: Saves }) {
  const { state, dispatch, company, job } = editor;
  const { workDay } = state;
  const control = (sheet: Sheet) => ({
    visible: state.sheet === sheet,
    onRequestClose: () => dispatch({ type: 'hide', sheet }),
  });
  const date = control('date');
  // It stays the same while it fades out.
  const [breakSheet, setBreakSheet] = useState<Sheet>('break');
  if (state.sheet !== breakSheet && (state.sheet === 'break' || state.sheet === 'clockOutBreak')) {
    setBreakSheet(state.sheet);
  }
  const breakEntry = { visible: state.sheet === breakSheet, onRequestClose: () => saves.leaveBreak(breakSheet) };
  const breakMessage = breakSheet === 'clockOutBreak' ? t('work_day:break_of_ended') : undefined;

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
            {breakMessage && <Text style={AppTheme.textMeta}>{breakMessage}</Text>}
            <WorkDayBreaksInput editor={editor} />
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

const styles = StyleSheet.create({ breaks: { gap: spacing('lg'), padding: spacing('lg'), paddingTop: 0 } });
