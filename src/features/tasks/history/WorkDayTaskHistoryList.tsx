import { useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAlert } from '@/components/dialogs/alert';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { EmptyText } from '@/components/feedback/emptyStates';
import { useModalState, useUpdatedRef } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { OptionsModal, type OptionsModalOption } from '@/components/pickers/OptionsModal';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { parseTime } from '@/domain/dates/dates';
import { confirmDeleteItem } from '@/domain/platform/alerts';
import type { TaskHistoryEntry, WorkDayTask } from '@/domain/records/task';
import type { WorkDay } from '@/domain/records/workDay';
import { findRunsWithin } from '@/domain/workDays/formatWorkDay';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getWorkDayTasksCache, isAdmin } from '@/store/selectors';
import { ActiveWorkDayTaskManager, type OnWorkDayUpdate } from '../activeTask/ActiveWorkDayTaskManager';
import type { EditorHandle } from '../editors/useEditorRef';
import { ManageWorkDayTaskModal } from '../editors/ManageWorkDayTaskModal';
import { emptyFrame } from '../lists/taskFrame';
import { CreateTaskHistoryModal } from './CreateTaskHistoryModal';
import { TaskHistoryItem } from './TaskHistoryItem';

export interface WorkDayTaskHistoryListProps {
  t: Lookup;
  /** The list shows what it is given: the owner merges each update into it. */
  workDay?: WorkDay | null;
  onWorkDayUpdate?: OnWorkDayUpdate;
  /** Those of its runs that have to fit to be saved: they show as they are. All of entered hours, unless given. */
  entered?: readonly TaskHistoryEntry[];
  /** The tasks of the work day's job. */
  taskIds?: readonly string[] | null;
}

/** The active task and the finished runs of a work day. While its clock runs, runs can only be deleted. */
export function WorkDayTaskHistoryList(props: WorkDayTaskHistoryListProps) {
  const { t, workDay, onWorkDayUpdate, taskIds } = props;
  const alert = useAlert();
  const { bottom } = useSafeAreaInsets();
  const cache = useAppSelector(getWorkDayTasksCache);
  const mayCreateTasks = useAppSelector(isAdmin);
  const entryModal = useRef<ModalHandle>(null);
  const taskEditor = useRef<EditorHandle<WorkDayTask>>(null);
  const [showsOptions, toggleOptions, setShowsOptions] = useModalState();
  const [pressed, setPressed] = useState<TaskHistoryEntry>();
  const [editTask, setEditTask] = useState<TaskHistoryEntry>();
  const entered = props.entered ?? (workDay?.timerStart ? [] : (workDay?.tasks ?? []));
  // What the clock has filed beside the shift stays out of the count.
  const clocked = workDay?.tasks?.filter(({ id }) => !entered.some((run) => run.id === id));
  const entries = [...entered, ...((workDay && findRunsWithin({ ...workDay, tasks: clocked })) ?? [])];
  const isRunning = Boolean(workDay?.startDate);

  // Runs may have been filed while a question was open.
  const latest = useUpdatedRef({ workDay, onWorkDayUpdate });
  const replace = (removed: readonly TaskHistoryEntry[], added: readonly TaskHistoryEntry[]) => {
    const kept = latest.current.workDay?.tasks?.filter((entry) => !removed.some(({ id }) => id === entry.id));
    latest.current.onWorkDayUpdate?.({ tasks: [...(kept ?? []), ...added] }, false);
  };

  const openEntryModal = (entry?: TaskHistoryEntry) => {
    setEditTask(entry);
    entryModal.current?.open();
  };
  const closeEntryModal = () => entryModal.current?.close();
  const openOptions = (entry: TaskHistoryEntry) => {
    setPressed(entry);
    setShowsOptions(true);
  };
  const create = (created: TaskHistoryEntry[]) => {
    closeEntryModal();
    replace(created, created);
  };
  const addNewTask = () => {
    closeEntryModal();
    taskEditor.current?.open();
  };

  const edit: OptionsModalOption = {
    value: 'edit',
    text: t('common:edit'),
    icon: SvgIds.edit,
    onPress: () => openEntryModal(pressed),
  };
  const remove: OptionsModalOption = {
    value: 'delete',
    text: t('common:delete'),
    icon: SvgIds.trash,
    destructive: true,
    onConfirmation: () => confirmDeleteItem(alert, t),
    onPress: () => pressed && replace([pressed], []),
  };

  return (
    <View style={[styles.list, { paddingBottom: bottom + spacing('lg') }]}>
      {workDay && (isRunning || workDay.activeTask) && (
        <ActiveWorkDayTaskManager
          t={t}
          workDay={workDay}
          activeTask={workDay.activeTask}
          taskIds={taskIds}
          onWorkDayUpdate={onWorkDayUpdate}
        />
      )}
      {!isRunning && (
        <PressSurface
          onPress={() => openEntryModal()}
          pressedStyle={styles.pressed}
          style={[AppTheme.rowBetween, emptyFrame, styles.add]}
        >
          <Text style={AppTheme.altText}>{t('common:add_task')}</Text>
          <Icon svgId={SvgIds.plus} tint={colors.highlight} />
        </PressSurface>
      )}
      {entries.sort(byStart).map((entry) => (
        <TaskHistoryItem
          key={entry.id}
          t={t}
          taskHistory={entry}
          task={cache.get(entry.taskId)}
          openOptions={openOptions}
        />
      ))}
      {entries.length === 0 && !workDay?.activeTask && (
        <EmptyText svgId={SvgIds.task} title={t('work_day_tasks:empty_list_editor')} />
      )}

      <OptionsModal
        visible={showsOptions}
        onRequestClose={toggleOptions(false)}
        options={isRunning ? [remove] : [edit, remove]}
      />
      {workDay && (
        <CreateTaskHistoryModal
          ref={entryModal}
          t={t}
          workDayParams={workDay}
          editTask={editTask}
          taskIds={taskIds}
          onCreate={create}
          onAddNewTask={mayCreateTasks ? addNewTask : undefined}
          onRequestClose={closeEntryModal}
        />
      )}
      <ManageWorkDayTaskModal ref={taskEditor} t={t} onDismiss={() => openEntryModal()} />
    </View>
  );
}

/** Entries with only a duration come last. */
const startOf = ({ startTime }: TaskHistoryEntry) => parseTime(startTime)?.ms ?? Number.MAX_SAFE_INTEGER;
const byStart = (a: TaskHistoryEntry, b: TaskHistoryEntry) => startOf(a) - startOf(b);

const styles = StyleSheet.create({
  // In the browser a rule lies under the title.
  list: { gap: spacing('sm'), paddingHorizontal: spacing('lg'), paddingTop: Platform.OS === 'web' ? spacing('lg') : 0 },
  add: { minHeight: 48, paddingHorizontal: spacing('md') },
  pressed: { backgroundColor: colors.highlightFaded },
});
