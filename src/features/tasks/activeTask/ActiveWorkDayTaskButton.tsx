import { memo } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { useAppSelector } from '@/store/hooks';
import { getWorkDayTasksCache } from '@/store/selectors';
import { taskFrame } from '../lists/taskFrame';
import { TaskTime } from './TaskTime';

interface ActiveWorkDayTaskButtonProps {
  taskId: string;
  timerStart?: string | null;
  duration?: number;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The active task in one line, for the row of a work day. */
export const ActiveWorkDayTaskButton = memo(function ActiveWorkDayTaskButton(props: ActiveWorkDayTaskButtonProps) {
  const { taskId, timerStart, duration, onPress, style } = props;
  const task = useAppSelector((state) => getWorkDayTasksCache(state).get(taskId));
  return (
    <PressSurface
      onPress={onPress}
      pressedStyle={taskFrame(task?.color, 0.2)}
      style={[AppTheme.row, styles.line, taskFrame(task?.color, 0.05), style]}
    >
      <Text numberOfLines={1} style={[AppTheme.subtitle, AppTheme.flex]}>
        {task?.title ?? 'Task'}
      </Text>
      <TaskTime timerStart={timerStart} duration={duration} />
    </PressSurface>
  );
});

const styles = StyleSheet.create({
  line: { minHeight: 38, gap: spacing('sm'), paddingHorizontal: spacing('md'), paddingVertical: spacing('xs') },
});
