import type { TotalsData } from '@/domain/records/totals';
import { calculateWorkDayTotals, type WorkDayTotalsInput } from '@/domain/totals/calculateWorkDayTotals';
import type { Holiday } from '@/domain/records/holiday';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { WorkDay } from '@/domain/records/workDay';

interface Input extends WorkDayTotalsInput {
  startOfWeekData: readonly WorkDay[];
  holidayCache: Record<string, Holiday>;
  timeOffCache: Record<string, readonly TimeOffRequest[]>;
}

/** One malformed record must not take the totals from a company: they are worked out without it, and name it. */
export function calculateReadable(input: Input): TotalsData {
  const whole = attempt(input);
  if (whole) return whole;

  const unreadable = new Set<string>();
  const nothing: Input = {
    ...input,
    data: [],
    startOfWeekData: [],
    holidayCache: {},
    timeOffCache: {},
    dateRange: null,
  };
  const reads = (id: string, alone: Partial<Input>) => {
    const isReadable = attempt({ ...nothing, ...alone }) !== undefined;
    if (!isReadable) unreadable.add(id);
    return isReadable;
  };
  const on = (day: string) => ({ dateRange: { start: day, end: day } });
  const readable = (workDays: readonly WorkDay[]) =>
    workDays.filter((workDay) => reads(workDay.id, { data: [workDay] }));
  const totals = calculateWorkDayTotals({
    ...input,
    data: readable(input.data),
    startOfWeekData: readable(input.startOfWeekData),
    holidayCache: Object.fromEntries(
      Object.entries(input.holidayCache).filter(([day, holiday]) =>
        reads(day, { ...on(day), holidayCache: { [day]: holiday } }),
      ),
    ),
    timeOffCache: Object.fromEntries(
      Object.entries(input.timeOffCache).map(([day, requests]) => [
        day,
        requests.filter((request) => reads(request.id, { ...on(day), timeOffCache: { [day]: [request] } })),
      ]),
    ),
  });
  return { ...totals, unreadable: [...unreadable] };
}

/** For whoever runs the server, who alone can look at these records. */
export function logUnreadable(pin: string, ids: readonly string[] = []): void {
  if (ids.length > 0) console.warn(`The totals of the company ${pin} leave out what cannot be read:`, ids.join(', '));
}

function attempt(input: Input): TotalsData | undefined {
  try {
    const totals = calculateWorkDayTotals(input);
    return [totals.duration ?? 0, totals.cost ?? 0].every(Number.isFinite) ? totals : undefined;
  } catch {
    return undefined;
  }
}
