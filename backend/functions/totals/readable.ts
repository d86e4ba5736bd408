/*
 * Works out totals even when some records cannot be counted. All records are tried together first,
 * which is enough when nothing is wrong. Otherwise each work day, holiday and leave request is
 * tried alone, and those that pass are counted together once more. Counting is a generator that
 * stops between steps, and finish awaits the pause at each stop.
 */
import type { TotalsData } from '@/domain/records/totals';
import { countWorkDayTotals, type WorkDayTotalsInput } from '@/domain/totals/calculateWorkDayTotals';
import type { Holiday } from '@/domain/records/holiday';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { WorkDay } from '@/domain/records/workDay';

interface Input extends WorkDayTotalsInput {
  startOfWeekData: readonly WorkDay[];
  holidayCache: Record<string, Holiday>;
  timeOffCache: Record<string, readonly TimeOffRequest[]>;
}

/**
 * One malformed record must not take the totals from a company: they are worked out without it, and name it. `pause` is awaited
 * after each work day, since everybody else waits meanwhile.
 */
export async function calculateReadable(input: Input, pause: () => Promise<void>): Promise<TotalsData> {
  const whole = await attempt(input, pause);
  if (whole) return whole;

  const unreadable = new Set<string>();
  // People and tasks stay, so a record tried alone meets the same ones as in the whole. A work day
  // is tried without a range.
  const nothing: Input = {
    ...input,
    data: [],
    startOfWeekData: [],
    holidayCache: {},
    timeOffCache: {},
    dateRange: null,
  };
  // A holiday or leave is tried with its own day as the whole range.
  const on = (day: string) => ({ dateRange: { start: day, end: day } });
  async function readable<Item>(items: Iterable<Item>, read: (item: Item) => [id: string, alone: Partial<Input>]) {
    const found: Item[] = [];
    for (const item of items) {
      const [id, alone] = read(item);
      if (await attempt({ ...nothing, ...alone }, pause)) found.push(item);
      else unreadable.add(id);
    }
    return found;
  }
  const readWorkDay = (workDay: WorkDay): [string, Partial<Input>] => [workDay.id, { data: [workDay] }];
  const timeOffCache: Input['timeOffCache'] = {};
  // Leave over several days is tried for each of them, and may stay on one while it is left out on
  // another. The set names it once all the same.
  for (const [day, requests] of Object.entries(input.timeOffCache)) {
    timeOffCache[day] = await readable(requests, (request) => [
      request.id,
      { ...on(day), timeOffCache: { [day]: [request] } },
    ]);
  }
  // Work days from before the range are tried like the others, but go back to their own list, so
  // that they still count only for the week.
  const readableInput = {
    ...input,
    data: await readable(input.data, readWorkDay),
    startOfWeekData: await readable(input.startOfWeekData, readWorkDay),
    holidayCache: Object.fromEntries(
      await readable(Object.entries(input.holidayCache), ([day, holiday]) => [
        day,
        { ...on(day), holidayCache: { [day]: holiday } },
      ]),
    ),
    timeOffCache,
  };
  // Without the guard: what fails here, with the single records sorted out, reaches the caller.
  return { ...(await finish(countWorkDayTotals(readableInput), pause)), unreadable: [...unreadable] };
}

/** For whoever runs the server, who alone can look at these records. */
export function logUnreadable(pin: string, ids: readonly string[] = []): void {
  if (ids.length > 0) console.warn(`The totals of the company ${pin} leave out what cannot be read:`, ids.join(', '));
}

async function attempt(input: Input, pause: () => Promise<void>): Promise<TotalsData | undefined> {
  const totals = await finish(guard(countWorkDayTotals(input)), pause);
  // A malformed number need not throw; it may end as NaN in a sum, which counts as a failure, too.
  // A missing sum passes as 0.
  return totals && [totals.duration ?? 0, totals.cost ?? 0].every(Number.isFinite) ? totals : undefined;
}

/** Ends with nothing where the steps fail. What a pause throws is for the caller. */
function* guard(steps: Generator<void, TotalsData>): Generator<void, TotalsData | undefined> {
  for (;;) {
    let step: IteratorResult<void, TotalsData>;
    try {
      step = steps.next();
    } catch {
      return undefined;
    }
    // One yield for each step keeps the pauses as frequent as without the guard.
    if (step.done) return step.value;
    yield;
  }
}

async function finish<Result>(steps: Generator<void, Result>, pause: () => Promise<void>): Promise<Result> {
  for (;;) {
    const { done, value } = steps.next();
    if (done) return value;
    await pause();
  }
}
