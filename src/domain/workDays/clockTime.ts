import type { WorkDay } from '../records/workDay';
import {
  atClock,
  type DateInput,
  MINUTE_MS,
  type OffsetTime,
  parseTime,
  startOfMinute,
  toTimeText,
} from '../dates/dates';
import type { HourMinute } from '../records/company';

export interface ClockTimeOptions {
  startOfMinute?: boolean;
  quarterHourRounding?: boolean;
  /** Earlier clock times are raised to it. */
  minimumStartTime?: HourMinute | null;
}

/**
 * A time under the company's clock rules; now, without one. The rules go by the clock that the time was written with, so
 * that an admin who edits from another time zone moves nobody's hours.
 */
export function getMomentTime(
  instant?: DateInput | null,
  options: ClockTimeOptions = { startOfMinute: true },
): OffsetTime {
  let time = readClock(instant) ?? now();
  const { minimumStartTime } = options;
  if (minimumStartTime) {
    const earliest = atClock(time, minimumStartTime.hours, minimumStartTime.minutes);
    if (time.ms < earliest.ms) time = earliest;
  }
  if (options.quarterHourRounding) {
    const minute = Math.floor((time.ms - atClock(time, 0, 0).ms) / MINUTE_MS) % 60;
    time = { ...time, ms: time.ms + (roundToQuarterHour(minute) - minute) * MINUTE_MS };
  }
  return options.startOfMinute ? startOfMinute(time) : time;
}

export function roundToQuarterHour(minutes: number): number {
  return Math.round(minutes / 15) * 15;
}

/** The stored form of a time. Its offset is always written out, since "Z" would not say that the device's clock was in UTC. */
export function toRecordTime(time: OffsetTime): string {
  return toTimeText(time).replace('Z', '+00:00');
}

/** A text in UTC ("Z") names an instant, not the clock of a place: then the device's counts. */
export function readClock(instant: DateInput | null | undefined): OffsetTime | null {
  const time = parseTime(instant);
  return typeof instant === 'string' && instant.endsWith('Z') ? parseTime(time?.ms) : time;
}

const deviceOffset = (ms: number): number => 0 - new Date(ms).getTimezoneOffset();

const now = (): OffsetTime => ({ ms: Date.now(), offset: deviceOffset(Date.now()) });

/** A moment by the clock of which one `time` is known. This device may be elsewhere, but its zone knows when clocks are changed. */
export const atClockOf = (time: OffsetTime, ms: number): OffsetTime => ({
  ms,
  offset: deviceOffset(ms) + time.offset - deviceOffset(time.ms),
});

/** By the clock of the place where a shift began, which its times are shown and corrected in. */
export const atPlace = (ms: number, { startDate, startTime }: WorkDay): OffsetTime =>
  atClockOf(getMomentTime(startDate ?? startTime), ms);
