import { useCallback } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useWrite } from '@/components/dialogs/useWrite';
import { useModalState, useUpdatedRef } from '@/components/hooks/hooks';
import type { ActiveTask, WorkDayTask } from '@/domain/records/task';
import type { WorkDay } from '@/domain/records/workDay';
import { buildChangedTaskWorkDayUpdate, type TaskRunUpdate } from '@/domain/workDays/taskRuns';
import { changeWorkDayTask, endWorkDayTask } from '@/features/workdays';
import type { Lookup } from '@/i18n';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getWorkDayTasksCache, isAdmin, selectHasAvailableTasks } from '@/store/selectors';
import { SelectWorkDayTaskModalContent } from '../pickers/SelectWorkDayTaskModalContent';
import { ActiveWorkDayTaskView } from './ActiveWorkDayTaskView';

/** The owner merges the update into its copy of the work day, and stores it unless it is `saved` already. */
export type OnWorkDayUpdate = (update: Pick<WorkDay, 'activeTask' | 'tasks'>, saved: boolean) => void;

interface ActiveWorkDayTaskManagerProps {
  /** The owner's copy. Of it only the tasks are ever saved from here. */
  workDay: WorkDay;
  activeTask?: ActiveTask | null;
  onWorkDayUpdate?: OnWorkDayUpdate;
  /** The tasks of the work day's job. */
  taskIds?: readonly string[] | null;
  style?: StyleProp<ViewStyle>;
  t: Lookup;
}

/** Starts, switches and ends the task of a work day. Before the clock-in the task only waits, and nothing is saved. */
export function ActiveWorkDayTaskManager(props: ActiveWorkDayTaskManagerProps) {
  const { activeTask, taskIds, style, t } = props;
  const dispatch = useAppDispatch();
  const task = useAppSelector((state) => (activeTask ? getWorkDayTasksCache(state).get(activeTask.id) : undefined));
  const canGetTasks = useAppSelector((state) => isAdmin(state) || Boolean(selectHasAvailableTasks(state)));
  const [isPicking, togglePicker, setPicking] = useModalState();
  const { running, write } = useWrite<'change' | 'end'>();
  const latest = useUpdatedRef({ ...props, write });

  // The next press comes before the server's answer: whoever ends a task chooses another one.
  const save = useCallback(
    (
      button: 'change' | 'end',
      start: (onKept: (update: TaskRunUpdate) => void) => AppThunk<Promise<TaskRunUpdate>>,
    ) => {
      const run = (release: () => void) => {
        const action = start((update) => {
          latest.current.onWorkDayUpdate?.(update, true);
          release();
        });
        return dispatch(action);
      };
      void latest.current.write(run, { button });
    },
    [dispatch, latest],
  );

  const endTask = useCallback(() => {
    const { workDay, onWorkDayUpdate } = latest.current;
    if (workDay.startDate) save('end', (onKept) => endWorkDayTask(workDay, onKept));
    else onWorkDayUpdate?.({ activeTask: null }, false);
  }, [latest, save]);

  const changeTo = ({ id }: WorkDayTask) => {
    const { workDay, onWorkDayUpdate } = props;
    setPicking(false);
    if (workDay.startDate) save('change', (onKept) => changeWorkDayTask(workDay, id, onKept));
    else onWorkDayUpdate?.(buildChangedTaskWorkDayUpdate(id, null, null, false), false);
  };

  if (!canGetTasks && !taskIds && !activeTask) return null;
  return (
    <>
      <ActiveWorkDayTaskView
        t={t}
        activeTask={activeTask}
        task={task}
        endTaskLoading={running === 'end'}
        changeTaskLoading={running === 'change'}
        startTaskLoading={running === 'change'}
        endTask={endTask}
        changeTask={togglePicker(true)}
        style={style}
      />
      <SelectWorkDayTaskModalContent
        t={t}
        visible={isPicking}
        onRequestClose={togglePicker(false)}
        taskIds={taskIds}
        onWorkDayTaskPress={changeTo}
      />
    </>
  );
}
