import { useEffect, useState } from 'react';
import { getScheduleDates } from '@/domain/schedules/scheduleDates';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors/getters';
import { getSchedule } from '../operations/getSchedule';

/**
 * A schedule as the store has it, while it stands on the day. An old notice may lead to one that was deleted or moved since:
 * the server is asked, because one that is new may still be on its way into the store.
 */
export function useOpenedSchedule(id: string | null | undefined, day: string) {
  const pin = useAppSelector((state) => getCompany(state).pin);
  const stored = useAppSelector(({ scheduling: { cache, ids } }) =>
    id && ids.get(day)?.includes(id) ? cache.get(id) : undefined,
  );
  const [problem, setProblem] = useState<'common:deleted' | 'common:failed_to_load'>();
  const isMissing = Boolean(id) && !stored;

  useEffect(() => {
    if (!id || !isMissing) return undefined;
    let isWanted = true;
    getSchedule(pin, id).then(
      (found) => isWanted && setProblem(getScheduleDates(found).includes(day) ? undefined : 'common:deleted'),
      () => isWanted && setProblem('common:failed_to_load'),
    );
    return () => {
      isWanted = false;
    };
  }, [pin, id, day, isMissing]);

  return { stored, problem: isMissing ? problem : undefined };
}
