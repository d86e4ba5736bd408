import { type DataSnapshot, onValue } from 'firebase/database';
import { extrapolateStartOfWeek } from '@/domain/dates/dateRanges';
import { addDays, daysBetween } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDay } from '@/domain/records/workDay';
import { eachWithLists } from '@/domain/utils/storedLists';
import type { Stop } from '@/services/listeners/listenersManager';
import { notify } from '@/services/reporting/notify';
import { daysOf } from '../references';

type WorkDays = Record<string, WorkDay>;

/**
 * Follows the company's work days of a range and, when asked for, of the days before it in its first week. A part that is
 * missing in a call has not changed.
 */
export function listenToWorkDaysRange(
  dateRange: DateRange,
  pin: string,
  withWeekStart: boolean,
  callback: (workDays: WorkDays | undefined, weekStart: WorkDays | undefined) => void,
  onError?: () => void,
): Stop {
  const fail = (error: Error) => {
    notify(error);
    onError?.();
  };
  const listen = (range: DateRange, deliver: (workDays: WorkDays) => void) => listenInParts(range, pin, deliver, fail);

  const before = extrapolateStartOfWeek(dateRange);
  const hasWeekStart = withWeekStart && before.start !== dateRange.start;
  const stopWeekStart = hasWeekStart && listen(before, (workDays) => callback(undefined, workDays));
  const stopRange = listen(dateRange, (workDays) => callback(workDays, hasWeekStart ? undefined : {}));
  return () => {
    if (stopWeekStart) stopWeekStart();
    stopRange();
  };
}

const DAYS_AT_ONCE = 4;

/** The device reads one part while the server sends the next, and a change has only its own part read again. */
function listenInParts(
  { start, end }: DateRange,
  pin: string,
  deliver: (workDays: WorkDays) => void,
  fail: (error: Error) => void,
): Stop {
  const count = Math.ceil((daysBetween(start, end) + 1) / DAYS_AT_ONCE) || 1;
  const parts = new Map<number, WorkDays>();
  const stops = Array.from({ length: count }, (_, index) => {
    const first = addDays(start, index * DAYS_AT_ONCE);
    const last = index === count - 1 ? end : addDays(first, DAYS_AT_ONCE - 1);
    const take = (snapshot: DataSnapshot) => {
      parts.set(index, eachWithLists(snapshot.val()));
      if (parts.size === count) deliver(Object.assign({}, ...parts.values()));
    };
    return onValue(daysOf(`WorkDaysMaster/${pin}`, first, last), take, fail);
  });
  return () => stops.forEach((stop) => stop());
}
