import {
  atClock,
  type DateInput,
  dayjs,
  dayOf,
  daysBetween,
  MINUTE_MS,
  type OffsetTime,
  parseTime,
  startOfMinute,
  wallClock,
} from '@/domain/dates/dates';

/** The time in the picker. */
export interface WorkingTime {
  /** Gives the day, the seconds and the zone. */
  date: OffsetTime;
  /** 0 to 24. */
  hours: number;
  minutes: number;
}

export interface StartingTime {
  date?: DateInput | null;
  /** Without a date it starts at 07:00 instead of 15:00. */
  isStartTime?: boolean;
  /** The day of that time, or what `startMinsAhead` counts from. */
  initialDate?: DateInput | null;
  startMinsAhead?: number | null;
  /** The time stands for any day. It is picked on one that has each hour once. */
  anyDay?: boolean;
}

export function getStartingTime({ anyDay, ...start }: StartingTime): DateInput {
  const time = findStart(start);
  if (!anyDay) return time;
  const { date, hours, minutes } = readTime(time);
  const day = dayjs(dayOf(date));
  const isSteady = day.subtract(1, 'minute').utcOffset() === day.add(1, 'day').utcOffset();
  return isSteady ? time : day.add(2, 'day').hour(hours).minute(minutes);
}

function findStart({ date, isStartTime, initialDate, startMinsAhead }: StartingTime): DateInput {
  const given = parseTime(date);
  if (given) return given;
  const initial = parseTime(initialDate);
  if (initial && typeof startMinsAhead === 'number') {
    const ms = initial.ms + startMinsAhead * MINUTE_MS;
    return isDeviceZone(initial) ? deviceTime(ms) : { ms, offset: initial.offset };
  }
  return composeTime({ ...readTime(initial), hours: isStartTime ? 7 : 15, minutes: 0 });
}

/** Reads the clock of the place where a time was written, as the field does; now, without one. */
export function readTime(value: DateInput | null | undefined): WorkingTime {
  const date = parseTime(value) ?? { ms: Date.now(), offset: deviceOffset(Date.now()) };
  const clock = wallClock(date);
  return { date, hours: clock.hour(), minutes: clock.minute() };
}

/** Hour 24 falls on the next day. */
export function composeTime({ date, hours, minutes }: WorkingTime): OffsetTime {
  const ms = atClock(date, hours, minutes).ms + date.ms - startOfMinute(date).ms;
  if (!isDeviceZone(date)) return { ms, offset: date.offset };
  // The device's clocks may be put forward or back between the two times.
  return deviceTime(ms + (date.offset - deviceOffset(ms)) * MINUTE_MS);
}

export function moveToDay(time: WorkingTime, day: string): WorkingTime {
  const { date } = time;
  const midnight = isDeviceZone(date) ? parseTime(day) : atClock(date, 0, 0, daysBetween(dayOf(date), day));
  return { ...time, date: midnight ?? date };
}

/** Takes the owner's time, unless that is the one just confirmed: a typed 24 would else move on to the next day. */
export const followDate = (time: WorkingTime, date: DateInput | null | undefined): WorkingTime =>
  parseTime(date)?.ms === composeTime(time).ms ? time : readTime(date);

const deviceOffset = (ms: number): number => 0 - new Date(ms).getTimezoneOffset();
const isDeviceZone = (time: OffsetTime): boolean => time.offset === deviceOffset(time.ms);
const deviceTime = (ms: number): OffsetTime => ({ ms, offset: deviceOffset(ms) });
