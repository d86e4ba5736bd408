import { useCallback, useEffect, useRef, useState } from 'react';
import type { Stop } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch } from '@/store/hooks';
import { listenToTimeOffRequests } from './requests';

const PAGE = 15;

const nothingLoaded = () => ({ limit: 0, isComplete: false, stop: (() => {}) as Stop });

/** Keeps the newest requests in the store while a screen shows them. Each call of the answer brings a page more. */
export function useTimeOffRequestLoading() {
  const dispatch = useAppDispatch();
  const list = useRef(nothingLoaded());
  const [loaded, setLoaded] = useState(false);

  const loadTimeOffRequests = useCallback(() => {
    const { current } = list;
    if (current.isComplete) return;
    current.stop();
    const limit = (current.limit += PAGE);
    current.stop = dispatch(
      listenToTimeOffRequests(limit, (requests) => {
        current.isComplete = requests.requestIds.length < limit;
        dispatch({ type: ActionTypes.TIME_OFF_REQUESTS_LOADED, ...requests });
        setLoaded(true);
      }),
    );
  }, [dispatch]);

  useEffect(() => {
    loadTimeOffRequests();
    return () => {
      list.current.stop();
      list.current = nothingLoaded();
    };
  }, [loadTimeOffRequests]);

  return { loadTimeOffRequests, loaded };
}
