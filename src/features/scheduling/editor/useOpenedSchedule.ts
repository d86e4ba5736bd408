import { useEffect, useState } from 'react';
import type { Schedule } from '@/domain/records/schedule';
import { getScheduleDates } from '@/domain/schedules/scheduleDates';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getSchedules } from '@/store/selectors/schedules';
import { getSchedule } from '../operations/getSchedule';

type Problem = 'common:deleted' | 'common:failed_to_load' | 'replaced';

/**
 * A schedule as the store has it, while it stands on the day. An old notice may lead to one that was deleted or replaced since:
 * the server is asked, because one that is new may still be on its way into the store.
 */
export function useOpenedSchedule(id: string | null | undefined, day: string) {
  const pin = useAppSelector((state) => getCompany(state).pin);
  const stored = useAppSelector(({ scheduling: { cache, ids } }) =>
    id && ids.get(day)?.includes(id) ? cache.get(id) : undefined,
  );
  // An edit may put a new record in the place of an old one: while its people work on the day, nobody must read "Deleted".
  const whenDeleted = useAppSelector((state): Problem | undefined => {
    if (!state.scheduling.listState.get(day)?.valid) return undefined;
    const people = state.scheduling.cache.get(id ?? '')?.employeeIds ?? [getActiveUser(state).id];
    const isReplaced = people.some((userId) => getSchedules(state, { currentDate: day, userId }).length > 0);
    return isReplaced ? 'replaced' : 'common:deleted';
  });
  const [answer, setAnswer] = useState<Problem>();
  const isMissing = Boolean(id) && !stored;

  useEffect(() => {
    if (!id || !isMissing) return undefined;
    let isWanted = true;
    getSchedule(pin, id).then(
      (found) => isWanted && setAnswer(found ? findProblem(found, day) : 'common:deleted'),
      () => isWanted && setAnswer('common:failed_to_load'),
    );
    return () => {
      isWanted = false;
    };
  }, [pin, id, day, isMissing]);

  const problem = answer === 'common:deleted' ? whenDeleted : answer;
  return { stored, problem: isMissing ? problem : undefined };
}

const findProblem = (schedule: Schedule, day: string) =>
  getScheduleDates(schedule).includes(day) ? undefined : 'replaced';
