import { useCallback, useEffect, useRef } from 'react';
import type { DateKeys } from '@/domain/constants';
import { loadWorkDaysEmployee } from '@/features/workdays';
import type { Stop } from '@/services/listeners/listenersManager';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany, getDateRange } from '@/store/selectors';

/** Keeps an employee's work days of a date key's range in the store. Returns what loads them anew. */
export function useLoadEmployeeWorkDays(dateKey: DateKeys, employeeId: string): () => void {
  const dispatch = useAppDispatch();
  const range = useAppSelector((state) => getDateRange(state, { dateKey }));
  const pin = useAppSelector((state) => getCompany(state).pin);
  const stop = useRef<Stop>(undefined);

  const reload = useCallback(() => {
    stop.current?.();
    if (pin && range) stop.current = dispatch(loadWorkDaysEmployee(employeeId, range, true));
  }, [dispatch, pin, employeeId, range]);

  useEffect(() => {
    reload();
    return () => stop.current?.();
  }, [reload]);
  return reload;
}
