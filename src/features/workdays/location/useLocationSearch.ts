import { useEffect, useEffectEvent, useState } from 'react';
import type { GeoPosition } from '@/domain/records/workDay';
import { type LocationResult, useGeoPosition } from './useGeoPosition';

export interface LocationSearch {
  position?: GeoPosition;
  status: 'waiting' | 'slow' | 'failed' | 'found';
  retry: () => void;
}

/** Hears what was found: null after a failed search, undefined while another one runs. */
export type OnLocation = (result: LocationResult | null | undefined) => void;

/** Lets the sheet come up first. */
const START_DELAY = 200;
const SLOW_AFTER = 10_000;

/** Looks for the position while its map is on show. */
export function useLocationSearch(mode: 'once' | 'watch', onLocation: OnLocation): LocationSearch {
  const { getLocation, watchLocation } = useGeoPosition();
  const [search, setSearch] = useState<Omit<LocationSearch, 'retry'>>({ status: 'waiting' });
  const [attempt, setAttempt] = useState(0);
  const report = useEffectEvent(onLocation);

  useEffect(() => {
    const delay = attempt === 0 ? START_DELAY : 0;
    const slow = setTimeout(() => setSearch((last) => ({ ...last, status: 'slow' })), delay + SLOW_AFTER);
    const take = (result: LocationResult | null) => {
      clearTimeout(slow);
      setSearch(result ? { ...result, status: 'found' } : { status: 'failed' });
      report(result);
    };
    let stop = () => {};
    const start = setTimeout(() => {
      if (mode === 'once') void getLocation().then(take);
      else stop = watchLocation(take, () => take(null));
    }, delay);
    return () => {
      [start, slow].forEach(clearTimeout);
      stop();
    };
  }, [attempt, mode, getLocation, watchLocation]);

  const retry = () => {
    setSearch({ ...search, status: 'waiting' });
    onLocation(undefined);
    setAttempt(attempt + 1);
  };
  return { ...search, retry };
}
