import { useEffect, useMemo, useState } from 'react';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDay } from '@/domain/records/workDay';
import { calculateWorkDayTotals } from '@/domain/totals/calculateWorkDayTotals';
import { loadHolidays } from '@/features/scheduling';
import { listenToWorkDaysRange } from '@/features/workdays';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import {
  getArrival,
  getCompany,
  getHolidayCache,
  getPayments,
  getWorkDayTasksCache,
  isEverybodyLoaded,
  layPayments,
  removePendingEmployees,
  selectTimeOffRequestsByDate,
} from '@/store/selectors';

interface Loaded {
  of: DateRange;
  workDays?: WorkDay[];
  /** Those before the range in its first week, on which weekly overtime depends. */
  weekStart?: WorkDay[];
}

/** The live work days of a pay period, and their totals once all have arrived. */
export function usePayPeriod(dateRange: DateRange) {
  const dispatch = useAppDispatch();
  const company = useAppSelector(getCompany);
  // Somebody who was laid off is still to be paid for what they did before.
  const employees = useAppSelector(removePendingEmployees);
  const holidayCache = useAppSelector(getHolidayCache);
  const timeOffCache = useAppSelector(selectTimeOffRequestsByDate);
  const workDayTasksCache = useAppSelector(getWorkDayTasksCache);

  const { pin } = company;
  const [loaded, setLoaded] = useState<Loaded>();
  const [refused, setRefused] = useState<DateRange>();
  useEffect(() => {
    let latest: Loaded = { of: dateRange };
    return listenToWorkDaysRange(
      dateRange,
      pin,
      true,
      (workDays, weekStart) => {
        if (workDays) latest = { ...latest, workDays: Object.values(workDays) };
        if (weekStart) latest = { ...latest, weekStart: Object.values(weekStart) };
        setLoaded(latest);
      },
      () => setRefused(dateRange),
    );
  }, [dateRange, pin]);
  // Live too: holiday pay that another admin has marked must not stand here as owed.
  useEffect(() => dispatch(loadHolidays(dateRange, true, 'PAY_DAY')), [dispatch, dateRange]);

  const holidays = useAppSelector((state) => getArrival(state, { ...dateRange, records: 'holidays' }));
  const leave = useAppSelector((state) => getArrival(state, { ...dateRange, records: 'leave' }));
  const hasFailed = refused === dateRange || holidays === 'failed' || leave === 'failed';
  // Wages and rules that the device has kept may have changed since.
  const isCurrent = useAppSelector(isEverybodyLoaded);
  const isComplete = isCurrent && holidays === 'arrived' && leave === 'arrived';
  const { workDays: stored, weekStart } = loaded?.of === dateRange && !hasFailed ? loaded : NOTHING;
  const payments = useAppSelector(getPayments);
  const workDays = useMemo(() => stored && layPayments(stored, payments), [stored, payments]);
  const totals = useMemo(() => {
    if (!workDays || !weekStart || !isComplete) return undefined;
    return calculateWorkDayTotals({
      data: workDays,
      startOfWeekData: weekStart,
      employees: Object.fromEntries(employees.map((employee) => [employee.id, employee])),
      company,
      holidayCache,
      timeOffCache,
      workDayTasksCache,
      dateRange,
    });
  }, [workDays, weekStart, isComplete, company, employees, holidayCache, timeOffCache, workDayTasksCache, dateRange]);
  return { company, employees, workDays, leave: timeOffCache, totals, hasFailed };
}

const NOTHING: Partial<Loaded> = {};
