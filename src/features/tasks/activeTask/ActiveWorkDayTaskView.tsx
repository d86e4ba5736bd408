import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { Spinner } from '@/components/feedback/Spinner';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import type { ActiveTask, WorkDayTask } from '@/domain/records/task';
import type { Lookup } from '@/i18n';
import { emptyFrame, taskFrame } from '../lists/taskFrame';
import { TaskTime } from './TaskTime';

interface ActiveWorkDayTaskViewProps {
  activeTask?: ActiveTask | null;
  task?: WorkDayTask;
  endTaskLoading?: boolean;
  changeTaskLoading?: boolean;
  startTaskLoading?: boolean;
  endTask: () => void;
  changeTask: () => void;
  style?: StyleProp<ViewStyle>;
  t: Lookup;
}

export const ActiveWorkDayTaskView = memo(function ActiveWorkDayTaskView(props: ActiveWorkDayTaskViewProps) {
  const { activeTask, task, endTask, changeTask, style, t } = props;
  if (!activeTask) return <IdleCard {...props} />;
  return (
    <View style={[styles.card, taskFrame(task?.color), !task?.color && styles.faded, style]}>
      <Text style={AppTheme.textSmallMeta}>Active Task</Text>
      <View style={[AppTheme.row, styles.spaced]}>
        <Text style={[AppTheme.subtitleMedium, AppTheme.flex]}>{task?.title ?? 'Invalid task'}</Text>
        <TaskTime large timerStart={activeTask.timerStart} duration={activeTask.duration} />
      </View>
      <View style={styles.buttons}>
        <ButtonSmall
          lightStyle
          label={t('common:end_task')}
          loading={props.endTaskLoading}
          onPress={endTask}
          style={styles.white}
        />
        <ButtonSmall
          lightStyle
          label={t('common:change_task')}
          loading={props.changeTaskLoading}
          onPress={changeTask}
          style={styles.white}
        />
      </View>
    </View>
  );
});

/** The whole card is the button; the pill only looks like one. */
const IdleCard = ({ startTaskLoading, changeTask, style }: ActiveWorkDayTaskViewProps) => (
  <PressSurface
    busy={startTaskLoading}
    onPress={changeTask}
    pressedStyle={styles.pressed}
    style={[AppTheme.row, styles.spaced, styles.card, emptyFrame, style]}
  >
    <View style={AppTheme.flex}>
      <Text style={AppTheme.subtitleMedium}>Active Task</Text>
      <Text style={AppTheme.textSmallMeta}>Track your time on individual tasks</Text>
    </View>
    <View style={[AppTheme.smallGreyButton, styles.white, styles.pill]}>
      <Text style={[AppTheme.subtitleSmall, styles.label]}>Start Task</Text>
      {startTaskLoading && <Spinner size={iconSize('xs')} />}
    </View>
  </PressSurface>
);

const styles = StyleSheet.create({
  card: { padding: spacing('md') },
  faded: { borderColor: emptyFrame.borderColor },
  pressed: { backgroundColor: colors.highlightFaded },
  spaced: { gap: spacing('md') },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('sm'), marginTop: spacing('sm') },
  white: { backgroundColor: colors.white },
  pill: { gap: spacing('xs') },
  label: { color: colors.highlight },
});
