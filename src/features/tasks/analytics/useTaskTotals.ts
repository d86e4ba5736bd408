import { useEffect, useState } from 'react';
import type { TotalsData } from '@/domain/records/totals';
import type { WorkDay } from '@/domain/records/workDay';
import { calculateWorkDayTotals, type WorkDayTotalsInput } from '@/domain/totals/calculateWorkDayTotals';
import { mergePartialTotals } from '@/domain/totals/merge';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getEmployees, getWorkDayTasksCache } from '@/store/selectors';
import type { RangeWork } from './useRangeWork';

type TaskTotals = Record<string, TotalsData>;

/** Milliseconds of counting before the page gets its turn. */
const SLICE = 25;

/** The totals by task under the company's pay rules; missing until they are counted for this very work. */
export function useTaskTotals(work: RangeWork | undefined): TaskTotals | undefined {
  const company = useAppSelector(getCompany);
  const employees = useAppSelector(getEmployees);
  const workDayTasksCache = useAppSelector(getWorkDayTasksCache);
  const [counted, setCounted] = useState<{ work: RangeWork; totals: TaskTotals }>();

  useEffect(() => {
    if (!work) return undefined;
    const steps = countByPerson({
      data: work.workDays,
      holidayCache: work.holidays,
      company,
      employees,
      workDayTasksCache,
    });
    let timer: ReturnType<typeof setTimeout>;
    const run = () => {
      const until = Date.now() + SLICE;
      let step = steps.next();
      while (!step.done && Date.now() < until) step = steps.next();
      if (step.done) setCounted({ work, totals: step.value });
      else timer = setTimeout(run);
    };
    timer = setTimeout(run);
    return () => clearTimeout(timer);
  }, [work, company, employees, workDayTasksCache]);

  return counted?.work === work ? counted?.totals : undefined;
}

/** Nobody's overtime depends on anybody else's hours, so the count can pause after each person. */
function* countByPerson({ data, ...rules }: WorkDayTotalsInput): Generator<void, TaskTotals> {
  const byPerson = new Map<string, WorkDay[]>();
  for (const workDay of data) {
    const own = byPerson.get(workDay.employeeID) ?? [];
    own.push(workDay);
    byPerson.set(workDay.employeeID, own);
  }
  const totals: TotalsData = {};
  for (const own of byPerson.values()) {
    mergePartialTotals(totals, { taskTotals: calculateWorkDayTotals({ ...rules, data: own }).taskTotals });
    yield;
  }
  return totals.taskTotals ?? {};
}
