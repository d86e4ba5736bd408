import { extractError } from '@/domain/utils/errors';
import type { WorkDayTask } from '@/domain/records/task';
import { addKeptListener } from '@/services/listeners/firestoreListener';
import { ListenerIds, type Stop } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { tasksOf } from '../references';

/** Keeps the active company's tasks, deleted ones included: history and reports still name them. */
export function listenToWorkDayTasks(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) return () => {};
    return addKeptListener(
      ListenerIds.WORK_DAY_TASKS,
      tasksOf(pin),
      ({ docs }) => {
        const workDayTasks = docs.map((task): [string, WorkDayTask] => [task.id, { ...task.data(), id: task.id }]);
        dispatch(forCompany(pin, { type: ActionTypes.WORK_DAY_TASKS_LOADING_SUCCESS, workDayTasks }));
      },
      (error) =>
        dispatch(forCompany(pin, { type: ActionTypes.WORK_DAY_TASKS_LOADING_ERROR, error: extractError(error) })),
    );
  };
}
