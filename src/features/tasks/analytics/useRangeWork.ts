import { useEffect, useMemo, useState } from 'react';
import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import type { WorkDay } from '@/domain/records/workDay';
import { fetchHolidays } from '@/features/scheduling';
import { fetchWorkDays } from '@/features/workdays';
import { splitRange } from './chartValues';

export interface RangeWork {
  workDays: WorkDay[];
  /** By day. */
  holidays: Record<string, Holiday>;
}

/** Few enough that the answer for a large company is taken in without a stall. */
const DAYS_PER_READ = 2;

/** Reads the work of a range once. Until its own answer is there, a range has none: never that of the range before it. */
export function useRangeWork(pin: string, { start, end }: DateRange) {
  const [attempt, setAttempt] = useState(0);
  const request = useMemo(() => ({ pin, range: { start, end }, attempt }), [pin, start, end, attempt]);
  const [answer, setAnswer] = useState<{ request: object; work?: RangeWork }>();

  useEffect(() => {
    let isWanted = true;
    void readWork(request.pin, request.range)
      .catch(() => undefined)
      .then((work) => isWanted && setAnswer({ request, work }));
    return () => {
      isWanted = false;
    };
  }, [request]);

  const own = answer?.request === request ? answer : undefined;
  return { work: own?.work, failed: Boolean(own && !own.work), retry: () => setAttempt(attempt + 1) };
}

async function readWork(pin: string, range: DateRange): Promise<RangeWork> {
  const reads = splitRange(range, DAYS_PER_READ).map(({ start, end }) => fetchWorkDays(pin, start, end));
  const [holidays, ...portions] = await Promise.all([fetchHolidays(pin, range), ...reads]);
  return { holidays, workDays: portions.flatMap((portion) => Object.values(portion)) };
}
