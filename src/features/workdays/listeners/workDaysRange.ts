import { onValue } from 'firebase/database';
import { extrapolateStartOfWeek } from '@/domain/dates/dateRanges';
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
  const listen = ({ start, end }: DateRange, deliver: (workDays: WorkDays) => void) =>
    onValue(daysOf(`WorkDaysMaster/${pin}`, start, end), (snapshot) => deliver(eachWithLists(snapshot.val())), fail);

  const before = extrapolateStartOfWeek(dateRange);
  const hasWeekStart = withWeekStart && before.start !== dateRange.start;
  const stopWeekStart = hasWeekStart && listen(before, (workDays) => callback(undefined, workDays));
  const stopRange = listen(dateRange, (workDays) => callback(workDays, hasWeekStart ? undefined : {}));
  return () => {
    if (stopWeekStart) stopWeekStart();
    stopRange();
  };
}
