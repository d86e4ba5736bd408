import { useEffect, useState } from 'react';
import type { TotalsData } from '@/domain/records/totals';
import { countByPerson } from '@/domain/totals/countByPerson';
import { runInSlices } from '@/domain/utils/runInSlices';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getEmployees, getWorkDayTasksCache } from '@/store/selectors';
import type { RangeWork } from './useRangeWork';

type TaskTotals = Record<string, TotalsData>;

/** The totals by task under the company's pay rules; missing until they are counted for this very work. */
export function useTaskTotals(work: RangeWork | undefined): TaskTotals | undefined {
  const company = useAppSelector(getCompany);
  const employees = useAppSelector(getEmployees);
  const workDayTasksCache = useAppSelector(getWorkDayTasksCache);
  const [counted, setCounted] = useState<{ work: RangeWork; totals: TaskTotals }>();

  useEffect(() => {
    if (!work) return undefined;
    const input = { data: work.workDays, holidayCache: work.holidays, company, employees, workDayTasksCache };
    const steps = countByPerson(input, ({ taskTotals }) => ({ taskTotals }));
    return runInSlices(steps, ({ taskTotals = {} }) => setCounted({ work, totals: taskTotals }));
  }, [work, company, employees, workDayTasksCache]);

  return counted?.work === work ? counted?.totals : undefined;
}
