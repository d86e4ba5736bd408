import { memo, type ReactNode, useCallback, useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useAlert } from '@/components/dialogs/alert';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { defaultLayoutAnimation } from '@/components/motion/animations';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { WorkDayFormats } from '@/domain/constants';
import { type OffsetTime, toLongTimeText } from '@/domain/dates/dates';
import type { TaskHistoryEntry } from '@/domain/records/task';
import { getHours, getMinutes } from '@/domain/utils/format';
import { generateUid } from '@/domain/utils/ids';
import { calculateDuration } from '@/domain/workDays/durations';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getWorkDayTasksCache } from '@/store/selectors';
import { useFilteredTasks } from '../lists/useFilteredTasks';
import { WorkDayTasksList } from '../lists/WorkDayTasksList';
import { TimelineSelector } from '../timeline/TimelineSelector';
import { DurationInputs, type DurationTexts } from './DurationInputs';
import { cutSpan, findFreeTime, splitEntry, sumDurations, type TextSpan, type WorkDayTimes } from './freeTime';
import { PresetOption } from './PresetOption';
import { makePresets, type Preset } from './presets';
import { TaskHistoryItem } from './TaskHistoryItem';

export interface CreateTaskHistoryProps {
  t: Lookup;
  /** The work day, with the duration that its editor shows. */
  workDayParams: WorkDayTimes;
  /** The entry to redo: its task stays chosen, its time is chosen afresh. */
  editTask?: TaskHistoryEntry;
  taskIds?: readonly string[] | null;
  /** Several entries when the chosen span crosses breaks or other entries. */
  onCreate: (entries: TaskHistoryEntry[]) => void;
  /** Offered while there is no task to pick. */
  onAddNewTask?: () => void;
  style?: StyleProp<ViewStyle>;
}

interface Choice extends DurationTexts, TextSpan {
  presetId?: string;
}

const NO_CHOICE: Choice = { hours: '0', minutes: '0', start: '', end: '' };

/** The form for an entry of the task history: first the task, then its span or its duration. It saves nothing. */
export const CreateTaskHistory = memo(function CreateTaskHistory(props: CreateTaskHistoryProps) {
  const { t, workDayParams, editTask, onCreate, style } = props;
  const alert = useAlert();
  const cache = useAppSelector(getWorkDayTasksCache);
  const loaded = useAppSelector((state) => state.workDayTasks.loaded);
  const format = useAppSelector((state) => getCompany(state).timeFormatOption);
  const tasks = useFilteredTasks(props.taskIds);
  const [id] = useState(() => editTask?.id ?? generateUid());
  const [taskId, setTaskId] = useState(editTask?.taskId ?? '');
  const [choice, setChoice] = useState(NO_CHOICE);

  const freeTime = useMemo(() => findFreeTime(workDayParams, id), [workDayParams, id]);
  const { shift, blocked, free, room } = freeTime;
  const presets = useMemo(() => makePresets(freeTime, workDayParams.duration), [freeTime, workDayParams.duration]);
  const blockedRanges = useMemo(
    () =>
      blocked.map((span) => ({
        ...span,
        color: span.taskId === undefined ? colors.lightGreyUnderlay : cache.get(span.taskId)?.color || colors.highlight,
      })),
    [blocked, cache],
  );

  const change = useCallback(
    (fields: Partial<Choice>) => setChoice((current) => ({ ...current, presetId: undefined, ...fields })),
    [],
  );
  const changeStart = useCallback((time: OffsetTime) => change({ start: toLongTimeText(time) }), [change]);
  const changeEnd = useCallback((time: OffsetTime) => change({ end: toLongTimeText(time) }), [change]);
  const handlePresetPress = ({ id: presetId, times, duration }: Preset) =>
    change({
      presetId,
      start: times[0]?.start ?? '',
      end: times.at(-1)?.end ?? '',
      hours: String(getHours(duration)),
      minutes: String(getMinutes(duration)),
    });
  const chooseTask = (chosen: string) => {
    defaultLayoutAnimation();
    setTaskId(chosen);
    setChoice(NO_CHOICE);
  };

  const pieces = cutSpan(choice, blocked);
  const duration = shift ? sumDurations(pieces) : calculateDuration(choice.hours, choice.minutes);
  const entry = { ...editTask, id, taskId, duration, startTime: choice.start, endTime: choice.end };
  const handleCreate = () => {
    if (shift) onCreate(splitEntry(entry, pieces));
    else if (duration <= room) onCreate([entry]);
    else alert(t('errors:invalid_task_duration_title'), t('errors:invalid_task_duration_message'));
  };

  const form = (content: ReactNode) => <View style={[styles.form, style]}>{content}</View>;
  if (format === WorkDayFormats.detail && !shift)
    return form(<Text>{t('errors:missing_workday_start_end_time')}</Text>);
  if (format === WorkDayFormats.simple && !workDayParams.duration)
    return form(<Text>{t('errors:missing_workday_duration')}</Text>);
  if (room === 0) {
    return form(
      <>
        <Text>{t('work_day_tasks:no_room_for_tasks')}</Text>
        {shift && <TimelineSelector {...shift} blockedRanges={blockedRanges} remainingRanges={free} editable={false} />}
      </>,
    );
  }
  if (!taskId) {
    return form(
      <WorkDayTasksList
        t={t}
        workDayTasks={tasks}
        loaded={loaded}
        scrollEnabled={false}
        initialNumToRender={tasks.length}
        onWorkDayTaskPress={(task) => chooseTask(task.id)}
        onAddNewTask={props.onAddNewTask}
      />,
    );
  }
  const task = cache.get(taskId);
  return form(
    <>
      <View role="radiogroup" aria-label={t('common:presets')} style={[styles.section, styles.ruled]}>
        <Heading>{t('common:presets')}</Heading>
        {presets.map((preset) => (
          <PresetOption
            key={preset.id}
            preset={preset}
            selected={preset.id === choice.presetId}
            onPress={handlePresetPress}
          />
        ))}
      </View>
      {shift ? (
        <View style={[styles.ruled, styles.timeline]}>
          <Heading>{t('common:timeline')}</Heading>
          <Text style={[AppTheme.textSmallMeta, styles.hint]}>{t('common:tasks_timeline_desc')}</Text>
          <TimelineSelector
            {...shift}
            color={task?.color}
            blockedRanges={blockedRanges}
            remainingRanges={free}
            selectedStart={choice.start}
            selectedEnd={choice.end}
            onChangeStart={changeStart}
            onChangeEnd={changeEnd}
          />
        </View>
      ) : (
        <View style={[styles.section, styles.ruled]}>
          <Heading>{t('common:duration')}</Heading>
          <DurationInputs t={t} hours={choice.hours} minutes={choice.minutes} max={room} onChange={change} />
        </View>
      )}
      <View style={styles.section}>
        <View style={AppTheme.rowBetween}>
          <Heading>{t('common:confirm_task')}</Heading>
          <QuietSurface slop="large" onPress={() => chooseTask('')} style={[AppTheme.row, styles.changeTask]}>
            <Icon svgId={SvgIds.edit} size={iconSize('xs')} tint={colors.textMeta} />
            <Text style={AppTheme.textSmallMeta}>{t('common:change_task')}</Text>
          </QuietSurface>
        </View>
        <TaskHistoryItem t={t} taskHistory={entry} task={task} style={shift && styles.preview} />
      </View>
      <AppButton
        highlighted
        title={t('common:confirm')}
        disabled={duration === 0}
        onPress={handleCreate}
        style={styles.confirm}
      />
    </>,
  );
});

const Heading = ({ children }: { children: string }) => (
  <Text role="heading" style={AppTheme.sectionTitle}>
    {children}
  </Text>
);

const styles = StyleSheet.create({
  form: { gap: spacing('md') },
  section: { gap: spacing('sm') },
  ruled: { ...AppTheme.borderLightBottom, paddingBottom: spacing('md') },
  // The bubbles of the handles cover what stands above.
  timeline: { zIndex: 1000 },
  hint: { marginTop: spacing('xxs'), marginBottom: spacing('md') },
  changeTask: { gap: spacing('xs') },
  // As high as with its times: else the centred dialog would move the timeline between the first touch and the second.
  preview: { minHeight: 72, justifyContent: 'center' },
  confirm: { marginTop: spacing('xs') },
});
