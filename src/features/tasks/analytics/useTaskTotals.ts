import { useEffect, useState } from 'react';
import type { DateRange } from '@/domain/records/dateRange';
import { runInSlices } from '@/domain/utils/runInSlices';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getEmployees, getWorkDayTasksCache } from '@/store/selectors';
import { countDateGroups, countTasks, type TaskTotals } from './chartValues';
import type { RangeWork } from './useRangeWork';

interface Counted {
  /** Of the whole range, under the company's pay rules. */
  totals: TaskTotals;
  /** Of each date group, at plain rates. */
  groups: TaskTotals[];
}

/** The totals by task; missing until they are counted for this very work. */
export function useTaskTotals(work: RangeWork | undefined, range: DateRange): Counted | undefined {
  const company = useAppSelector(getCompany);
  const employees = useAppSelector(getEmployees);
  const workDayTasksCache = useAppSelector(getWorkDayTasksCache);
  const [counted, setCounted] = useState<Counted & { work: RangeWork }>();

  useEffect(() => {
    if (!work) return undefined;
    const rules = { holidayCache: work.holidays, company, employees, workDayTasksCache };
    const count = function* () {
      const totals = yield* countTasks(work.workDays, rules);
      return { work, totals, groups: yield* countDateGroups(work.workDays, range, rules) };
    };
    return runInSlices(count(), setCounted);
  }, [work, range, company, employees, workDayTasksCache]);

  return counted?.work === work ? counted : undefined;
}
