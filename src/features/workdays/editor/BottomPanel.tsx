/*
 * Shows the lower part of the work day editor: a button to the day's tasks, the manager for the
 * active task and the timer, each under its own condition. What appears follows from timerActive
 * and clockingIn, so with neither set only the button can show. Pressing the button dispatches to
 * the editor's state or raises an alert, while edits made in the task manager leave through
 * saves.changeDetails.
 */
import { StyleSheet, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { ActiveWorkDayTaskManager } from '@/features/tasks/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { selectHasAvailableTasks } from '@/store/selectors/tasks';
import { ActiveWorkDayTimer } from '../clock/ActiveWorkDayTimer';
import { TaskHistoryButton } from '../inputs/pills';
import type { Editor } from './useEditor';
import type { Saves } from './useSaves';
import { getDuration, recordsTimes } from './workDayErrors';

/** The tasks and the running time. */
export function BottomPanel({ editor, saves }: { editor: Editor; saves: Saves }) {
  const { state, dispatch, company, job, timerActive } = editor;
  const { workDay, clockingIn } = state;
  const alert = useAlert();
  // Only the presence of job.tasks is tested, not its length. Boolean reduces the result to a
  // primitive, so store updates that leave the answer unchanged cause no extra render.
  const hasTasks = useAppSelector((root) => Boolean(editor.isAdmin || selectHasAvailableTasks(root) || job?.tasks));
  const duration = getDuration(state, company);

  const openTasksEditor = () => {
    // With recorded times, a start without an end is not enough; with durations, zero counts as
    // missing.
    const hasHours = recordsTimes(company) ? workDay.startTime && workDay.endTime : duration > 0;
    // A running timer passes before the hours matter, so tasks open even while the end time is
    // still blank.
    if (timerActive || hasHours) return dispatch({ type: 'show', sheet: 'tasks' });
    const missing = recordsTimes(company) ? 'errors:missing_workday_start_end_time' : 'errors:missing_workday_duration';
    alert(t('errors:incomplete_work_day_title'), t(missing));
  };

  return (
    <View style={styles.panel}>
      {hasTasks && (timerActive || !clockingIn) && (
        <TaskHistoryButton timerActive={timerActive} workDay={workDay} onPress={openTasksEditor} />
      )}
      {(timerActive || clockingIn) && (
        <ActiveWorkDayTaskManager
          t={t}
          workDay={workDay}
          activeTask={workDay.activeTask}
          taskIds={job?.tasks}
          onWorkDayUpdate={saves.changeDetails}
        />
      )}
      {timerActive && <ActiveWorkDayTimer editor={editor} />}
      {/* The gap before the clock, if anything stands here. */}
      <View />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: spacing('md'), paddingHorizontal: HORIZONTAL_PADDING, paddingTop: spacing('md') },
});
