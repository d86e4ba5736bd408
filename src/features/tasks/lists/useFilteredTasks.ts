import { useMemo } from 'react';
import type { WorkDayTask } from '@/domain/records/task';
import { useAppSelector } from '@/store/hooks';
import { getWorkDayTasksCache } from '@/store/selectors';

/** The tasks to offer: the given ones even if deleted, because a job still names them; else all that are not deleted. */
export function useFilteredTasks(taskIds?: readonly string[] | null): WorkDayTask[] {
  const cache = useAppSelector(getWorkDayTasksCache);
  return useMemo(
    () => [...cache.values()].filter(({ id, deleted }) => (taskIds?.length ? taskIds.includes(id) : !deleted)),
    [cache, taskIds],
  );
}
