import { useEffect, useState } from 'react';
import { useAppSelector } from '@/store/hooks';
import type { Arrival } from '@/store/selectors';

/** In ms, as for the ranges of leave. */
const PATIENCE = 15_000;

/** Until they have arrived, everybody would seem to have all their leave left. */
export function useBalancesArrival(): Arrival {
  const isLoaded = useAppSelector((state) => state.timeOff.balancesLoaded);
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    if (isLoaded) return undefined;
    const timer = setTimeout(() => setLate(true), PATIENCE);
    return () => clearTimeout(timer);
  }, [isLoaded]);
  if (isLoaded) return 'arrived';
  return isLate ? 'failed' : 'awaited';
}
