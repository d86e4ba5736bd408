import { extractError } from '@/domain/utils/errors';
import type { TaskGroup } from '@/domain/records/task';
import { addKeptListener } from '@/services/listeners/firestoreListener';
import type { Stop } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { taskGroupsOf } from '../references';

/** Keeps the active company's task groups. */
export function listenToTaskGroups(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) return () => {};
    dispatch({ type: ActionTypes.TASK_LISTS_LOADING });
    return addKeptListener(
      'task_groups',
      taskGroupsOf(pin),
      ({ docs }) => {
        const taskGroups = docs.map((group): [string, TaskGroup] => [group.id, group.data()]);
        dispatch(forCompany(pin, { type: ActionTypes.TASK_LISTS_LOADING_SUCCESS, taskGroups }));
      },
      (error) => dispatch(forCompany(pin, { type: ActionTypes.TASK_LISTS_LOADING_ERROR, error: extractError(error) })),
    );
  };
}
