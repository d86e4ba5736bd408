import type { DataSnapshot } from 'firebase/database';
import { extrapolateStartOfWeek } from '@/domain/dates/dateRanges';
import { addDays, daysBetween } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDay } from '@/domain/records/workDay';
import { eachWithLists } from '@/domain/utils/storedLists';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';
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
  const listen = (range: DateRange, deliver: (workDays: WorkDays) => void) => listenByDay(range, pin, deliver, onError);

  const before = extrapolateStartOfWeek(dateRange);
  const hasWeekStart = withWeekStart && before.start !== dateRange.start;
  const stopWeekStart = hasWeekStart && listen(before, (workDays) => callback(undefined, workDays));
  const stopRange = listen(dateRange, (workDays) => callback(workDays, hasWeekStart ? undefined : {}));
  return () => {
    if (stopWeekStart) stopWeekStart();
    stopRange();
  };
}

/** So long the news of one write may take to come for all days: a pay mark changes each of them. */
const SPREAD = 50;

/**
 * The device reads one day while the server sends the next, and a change has only its own day read again. Records of one
 * day also arrive in the order in which the SDK keeps them, which spares it most of its sorting.
 */
function listenByDay(
  { start, end }: DateRange,
  pin: string,
  deliver: (workDays: WorkDays) => void,
  onError?: () => void,
): Stop {
  const count = daysBetween(start, end) + 1 || 1;
  const days = new Map<string, WorkDays>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isDelivered = false;
  const deliverAll = () => {
    isDelivered = true;
    deliver(Object.assign({}, ...days.values()));
  };
  const stops = Array.from({ length: count }, (_, index) => {
    const day = addDays(start, index);
    const take = (snapshot: DataSnapshot) => {
      days.set(day, eachWithLists(snapshot.val()));
      if (days.size < count) return;
      clearTimeout(timer);
      timer = setTimeout(deliverAll, isDelivered ? SPREAD : 0);
    };
    const source = daysOf(`WorkDaysMaster/${pin}`, day, day);
    return addRealtimeListener(uniqueListenerId('work-days-range'), source, take, onError);
  });
  return () => {
    clearTimeout(timer);
    for (const stop of stops) stop();
  };
}
