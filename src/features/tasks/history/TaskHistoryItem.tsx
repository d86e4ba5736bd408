import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { TimerText } from '@/components/text/TimerText';
import { AppTheme, spacing } from '@/components/theme';
import { formatTime } from '@/domain/dates/localizedDates';
import type { TaskHistoryEntry, WorkDayTask } from '@/domain/records/task';
import type { Lookup } from '@/i18n';
import { smallUnit } from '../activeTask/TaskTime';
import { emptyFrame, taskFrame } from '../lists/taskFrame';

interface TaskHistoryItemProps {
  taskHistory: TaskHistoryEntry;
  task?: WorkDayTask;
  /** Without it the card cannot be pressed. */
  openOptions?: (entry: TaskHistoryEntry) => void;
  style?: StyleProp<ViewStyle>;
  t: Lookup;
}

/** One finished run of a task. */
export const TaskHistoryItem = memo(function TaskHistoryItem(props: TaskHistoryItemProps) {
  const { taskHistory, task, openOptions, style, t } = props;
  const { duration, startTime, endTime } = taskHistory;
  const frame = [styles.card, task?.color ? taskFrame(task.color) : emptyFrame, style];
  const content = (
    <>
      <View style={[AppTheme.row, styles.line]}>
        <Text style={[AppTheme.subtitleMedium, AppTheme.flex]}>{task?.title || 'Invalid Task'}</Text>
        <TimerText duration={duration} style={AppTheme.subtitleLarge} unitStyle={smallUnit} />
      </View>
      {!!(startTime || endTime) && (
        <View style={[AppTheme.rowBetween, styles.line]}>
          <Time label={t('common:start')} time={startTime} />
          <Time label={t('common:end')} time={endTime} />
        </View>
      )}
    </>
  );
  if (!openOptions) return <View style={frame}>{content}</View>;
  const open = () => openOptions(taskHistory);
  return (
    <PressSurface onPress={open} onLongPress={open} pressedStyle={taskFrame(task?.color, 0.3)} style={frame}>
      {content}
    </PressSurface>
  );
});

const Time = ({ label, time }: { label: string; time: string }) => (
  <Text style={AppTheme.textSmallMeta}>
    {time && `${label}: `}
    <Text style={AppTheme.subtitleSmall}>{formatTime(time)}</Text>
  </Text>
);

const styles = StyleSheet.create({
  card: { gap: spacing('xs'), paddingHorizontal: spacing('md'), paddingVertical: spacing('md') - spacing('xxs') },
  line: { gap: spacing('md') },
});
