import { DAY_MS, HOUR_MS, instantOf, MINUTE_MS } from '@/domain/dates/dates';
import { formatTime, localizedMoment } from '@/domain/dates/localizedDates';
import type { WorkDay } from '@/domain/records/workDay';
import { t } from '@/i18n';
import { LONGEST_SHIFT } from '../offline/watchers';

/** Whoever clocks out so soon takes the clock-in back, and has no hours to lose. */
const MISTAKEN_CLOCK_IN = 5 * MINUTE_MS;

type Hours = Pick<WorkDay, 'duration' | 'startTime' | 'endTime'>;

/** The question about hours that are probably a slip. */
export function findDoubt({ duration, startTime, endTime }: Hours, isClockOut = false): string | undefined {
  const length = startTime && endTime ? instantOf(endTime) - instantOf(startTime) : 0;
  if (duration === 0) return isClockOut && length < MISTAKEN_CLOCK_IN ? undefined : t('work_day:no_hours_message');
  // It ends on a day that the editor does not name.
  if (startTime && endTime && length > DAY_MS) {
    const end = `${localizedMoment(endTime).format('dddd')}, ${formatTime(endTime)}`;
    return t('work_day:long_shift_message', { end });
  }
  // Nobody works longer than LONGEST_SHIFT in one go: a forgotten clock is found the next morning, before a day is over.
  if (duration <= (isClockOut ? LONGEST_SHIFT : DAY_MS)) return undefined;
  return t('work_day:many_hours_message', { hours: Math.round(duration / HOUR_MS) });
}
