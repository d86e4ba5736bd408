import { type DataSnapshot, get, ref } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Schedule } from '@/domain/records/schedule';
import { dateDeletedFromMasterSchedule } from '@/domain/schedules/scheduleDates';
import { database } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';
import { isTimeout, nextArrival, withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { getSchedule } from '../operations/getSchedule';

/**
 * Reads the schedules of a day into the store. As a listener it keeps them there, for one day at a time. A refresh shows as
 * loading and also reads what is held already.
 */
export function loadSchedules(date: string, refresh = false, isListener = false): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const fail = (error: unknown) =>
      dispatch(forCompany(pin, { type: ActionTypes.LOAD_SCHEDULES_FAILURE, date, error: extractError(error) }));
    if (!pin) {
      fail('no_company');
      return () => {};
    }
    const request = { type: ActionTypes.LOAD_SCHEDULES_REQUEST, date, refresh, isListener } as const;
    dispatch(request);

    let isFollowed = isListener;
    let readsAll = refresh;
    let last: DataSnapshot | undefined;
    const deliver = async (snapshot: DataSnapshot) => {
      last = snapshot;
      /** When each schedule of the day was changed last, by id. */
      const versions: Record<string, number> = snapshot.val() ?? {};
      const held = getState().scheduling.cache;
      const read = async ([id, version]: [string, number]): Promise<[string, Schedule | null]> => {
        const schedule = held.get(id);
        const isCurrent = !readsAll && schedule && (schedule.updatedAt ?? 0) === version;
        return [id, isCurrent ? schedule : await getSchedule(pin, id)];
      };
      try {
        const records = await Promise.all(Object.entries(versions).map(read));
        // A newer list of the day overtook this one.
        if (last !== snapshot) return;
        readsAll = false;
        const scheduleCache = records.filter((entry): entry is [string, Schedule] => entry[1] !== null);
        const standing = scheduleCache.filter(([, schedule]) => !dateDeletedFromMasterSchedule(schedule, date));
        const schedules = standing.map(([id]) => id);
        // A failure stands until the next request.
        if (getState().scheduling.listState.get(date)?.error) dispatch(forCompany(pin, request));
        dispatch(forCompany(pin, { type: ActionTypes.LOAD_SCHEDULES_SUCCESS, date, schedules, scheduleCache }));
      } catch (error) {
        if (last !== snapshot) return;
        fail(error);
        // The line was silent. The list does not come again once it is back.
        if (isTimeout(error))
          void nextArrival().then(() => (isFollowed && last === snapshot ? deliver(snapshot) : undefined));
      }
    };

    const source = ref(database(), `ScheduleDates/${pin}/${date}`);
    if (!isListener) {
      withTimeLimit(get(source)).then(deliver, fail);
      return () => {};
    }
    const stop = addRealtimeListener('schedules', source, (snapshot) => void deliver(snapshot), fail);
    return () => {
      isFollowed = false;
      stop();
    };
  };
}
