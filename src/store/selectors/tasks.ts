import { createSelector } from 'reselect';
import { getTaskGroupsCache, getWorkDayTasksCache } from './getters';

export const selectWorkDayTasks = createSelector([getWorkDayTasksCache], (tasks) =>
  [...tasks.values()].filter(({ deleted }) => !deleted),
);

/** One of them, if there is any. */
export const selectHasAvailableTasks = createSelector([selectWorkDayTasks], ([first]) => first);

export const selectTaskGroups = createSelector([getTaskGroupsCache], (groups) => [...groups.values()]);
