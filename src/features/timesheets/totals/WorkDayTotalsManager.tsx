import { useEffect } from 'react';
import { getWorkDayTotals } from '@/features/workdays';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany, hasWagesAccess } from '@/store/selectors';

type WorkDayTotalsManagerProps = Parameters<typeof getWorkDayTotals>[0];

/** Keeps the server's totals of a scope in the store while it is mounted; `selectWorkDayTotalsScope` gives its props. */
export function WorkDayTotalsManager({ start, end, role, job, employee }: WorkDayTotalsManagerProps) {
  const dispatch = useAppDispatch();
  // Each of them asks for another document, or for another try.
  const pin = useAppSelector((state) => getCompany(state).pin);
  const withWages = useAppSelector(hasWagesAccess);
  const isConnected = useAppSelector((state) => state.network.connected);
  useEffect(
    () => dispatch(getWorkDayTotals({ start, end, role, job, employee })),
    [dispatch, start, end, role, job, employee, pin, withWages, isConnected],
  );
  return null;
}
