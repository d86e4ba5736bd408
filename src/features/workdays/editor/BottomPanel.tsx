import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { toDay } from '@/domain/dates/dates';
import { ActiveWorkDayTaskManager } from '@/features/tasks/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { selectHasAvailableTasks } from '@/store/selectors/tasks';
import { ActiveWorkDayTimer } from '../clock/ActiveWorkDayTimer';
import { TaskHistoryButton } from '../inputs/pills';
import { wasForgotten } from '../provider/findDoubt';
import { tellRunning } from '../provider/useOverruledNotice';
import type { Editor } from './useEditor';
import type { Saves } from './useSaves';
import { getDuration, meetsClock, recordsTimes } from './workDayErrors';

/** The tasks and the running time. */
export function BottomPanel({ editor, saves }: { editor: Editor; saves: Saves }) {
  const { state, dispatch, company, job, timerActive } = editor;
  const { workDay, opened, clockingIn } = state;
  const alert = useAlert();
  const { running } = saves;
  const hasTasks = useAppSelector((root) => Boolean(editor.isAdmin || selectHasAvailableTasks(root) || job?.tasks));
  const duration = getDuration(state, company);
  const since = opened ? undefined : state.workDayTimer?.startDate;
  // Whoever comes to clock in hears why they cannot. Others come to enter hours, or hold the tablet of somebody whose clock was
  // forgotten.
  const wantsClock = (editor.isOwn || wasForgotten(since)) && state.isHeldUp && (workDay.date ?? '') >= toDay(since);
  const isTold = since && running !== 'clockIn' && (wantsClock || meetsClock(state, company, since));

  const openTasksEditor = () => {
    const hasHours = recordsTimes(company) ? workDay.startTime && workDay.endTime : duration > 0;
    if (timerActive || hasHours) return dispatch({ type: 'show', sheet: 'tasks' });
    const missing = recordsTimes(company) ? 'errors:missing_workday_start_end_time' : 'errors:missing_workday_duration';
    alert(t('errors:incomplete_work_day_title'), t(missing));
  };

  return (
    <View style={styles.panel}>
      {hasTasks && (timerActive || !clockingIn) && (
        <TaskHistoryButton
          timerActive={timerActive}
          tasksNumber={workDay.tasks?.length ?? 0}
          hasActiveTask={Boolean(workDay.activeTask)}
          onPress={openTasksEditor}
        />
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
      {timerActive && (
        <ActiveWorkDayTimer
          workDay={workDay}
          recordsBreaks={recordsTimes(company)}
          onBreakPress={company.showBreakTimes ? undefined : () => dispatch({ type: 'show', sheet: 'break' })}
        />
      )}
      {isTold && (
        <View style={[AppTheme.row, styles.running]}>
          <Text style={[AppTheme.flex, AppTheme.textMeta]}>{tellRunning(since)}</Text>
          <ButtonSmall label={t('work_day:edit_work_day')} onPress={editor.openRunning} />
        </View>
      )}
      {/* The gap before the clock, if anything stands here. */}
      <View />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: spacing('md'), paddingHorizontal: HORIZONTAL_PADDING, paddingTop: spacing('md') },
  running: { gap: spacing('md') },
});
