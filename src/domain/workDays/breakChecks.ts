import type { WorkDay, WorkDayBreak } from '../records/workDay';
import { dateRangeUncontained, findDatesOverlap } from '../dates/timeSpans';
import type { Maybe } from '../utils/types';

/** Which times are missing, by the index of the break; complete breaks are left out. */
export function validateBreaksComplete(
  breaks: Maybe<readonly WorkDayBreak[]>,
): Record<number, { startTime: boolean; endTime: boolean }> {
  const incomplete: Record<number, { startTime: boolean; endTime: boolean }> = {};
  breaks?.forEach(({ startTime, endTime }, index) => {
    if (!startTime || !endTime) incomplete[index] = { startTime: !startTime, endTime: !endTime };
  });
  return incomplete;
}

/** True when no two breaks overlap; they may touch. */
export function validateBreaksOverlap(breaks: Maybe<readonly WorkDayBreak[]>): boolean {
  const complete = (breaks ?? []).flatMap(({ startTime, endTime }) => (endTime ? [{ startTime, endTime }] : []));
  return complete.every((a, index) =>
    complete.slice(index + 1).every((b) => !findDatesOverlap(a.startTime, a.endTime, b.startTime, b.endTime)),
  );
}

/** The indexes of the breaks or task runs that reach out of the work day. */
export function validateWorkDayRanges(
  entries: Maybe<readonly { startTime?: string | null; endTime?: string | null }[]>,
  workDay: WorkDay,
): Record<number, true> {
  const outside: Record<number, true> = {};
  entries?.forEach((entry, index) => {
    if (dateRangeUncontained(entry, workDay)) outside[index] = true;
  });
  return outside;
}
