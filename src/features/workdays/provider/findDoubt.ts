import { type DateInput, DAY_MS, HOUR_MS, instantOf } from '@/domain/dates/dates';
import { formatTime, localizedMoment } from '@/domain/dates/localizedDates';
import type { WorkDay } from '@/domain/records/workDay';
import { toBreakDuration } from '@/domain/pay/breakShares';
import { formatHours } from '@/domain/utils/format';
import { LONG_BREAK, LONG_CLOCK, LONG_DAY, MISTAKEN_CLOCK_IN } from '@/domain/workDays/limits';
import { t } from '@/i18n';

/** The question about entered hours that are probably a slip. */
export function findDoubt({ duration, startTime, endTime }: Partial<WorkDay>): string | undefined {
  if (!duration) return t('work_day:no_hours_message');
  // It ends on a day that the editor does not name.
  if (endTime && lastsDays({ startTime, endTime })) {
    return t('work_day:long_shift_message', { end: nameMoment(endTime) });
  }
  const hours = Math.round((10 * duration) / HOUR_MS) / 10;
  return duration > LONG_DAY ? t('work_day:many_hours_message', { hours }) : undefined;
}

export const lastsDays = ({ startTime, endTime }: Partial<WorkDay>) =>
  Boolean(startTime && endTime) && instantOf(endTime) - instantOf(startTime) > DAY_MS;

interface ClockOut extends Pick<WorkDay, 'timerStart' | 'duration' | 'lunchTime'> {
  /** When "Clock Out" was pressed. */
  time: number;
  canEdit: boolean;
}

/**
 * The same for a shift that has just been clocked out. Hardly anybody works longer than LONG_CLOCK in one go: a clock that was
 * forgotten, or a break in which it was, is found the next morning.
 */
export function findClockOutDoubt({ timerStart, time, duration, lunchTime, canEdit }: ClockOut): string | undefined {
  const isMistake = time - instantOf(timerStart) < MISTAKEN_CLOCK_IN;
  if (wasForgotten(timerStart, time) || (duration === 0 && !isMistake)) {
    const hours = { hours: formatHours(duration, t), start: nameMoment(timerStart ?? time) };
    return t(canEdit ? 'work_day:check_clocked' : 'work_day:check_clocked_restricted', hours);
  }
  const breaks = toBreakDuration(lunchTime);
  return breaks > LONG_BREAK
    ? t(canEdit ? 'work_day:long_break' : 'work_day:long_break_restricted', { length: formatHours(breaks, t) })
    : undefined;
}

export const wasForgotten = (startDate?: DateInput | null, time = Date.now()) =>
  time - instantOf(startDate) > LONG_CLOCK;

export const nameMoment = (time: DateInput) => `${localizedMoment(time).format('dddd')}, ${formatTime(time)}`;
