import {
  DAY_MS,
  dayOf,
  daysBetween,
  instantOf,
  type OffsetTime,
  parseTime,
  toDay,
  toLongTimeText,
} from '@/domain/dates/dates';
import type { WorkDay, WorkDayBreak } from '@/domain/records/workDay';
import { toRecordTime } from '@/domain/workDays/clockTime';
import { BACK_AT_WORK, CORRECTION, NIGHT } from '@/domain/workDays/limits';
import { breakLength } from '@/domain/workDays/lunchTimer';
import { moveTime } from '@/domain/workDays/moveToDay';

export type TimeField = 'startTime' | 'endTime';

/** A time that was picked, under the company's rules. */
export interface PickedTime {
  field: TimeField;
  time: OffsetTime;
  /** The one that was picked: rounding may have taken the time to the midnight after it. */
  day?: string;
  /** The shift was moved to the day on which it ended in the same form: that is the one which is meant. */
  isMoved?: boolean;
}

/** The start dates the work day, and an end that it leaves days behind comes along. */
export function withTime(workDay: WorkDay, { field, time, day = dayOf(time), isMoved }: PickedTime): WorkDay {
  const { startTime, endTime } = workDay;
  if (field === 'endTime') {
    // Devices with wrong clocks have stored ends on days before the start.
    const isOnOtherDay = isForgottenDay(workDay, time) || time.ms < instantOf(startTime);
    const end = isOnOtherDay ? sinceStart(startTime, time) : time;
    return { ...workDay, endTime: toLongTimeText(end), date: startTime ? workDay.date : day };
  }
  if (!isMoved && isAfterMidnight(workDay, time)) return withTime(workDay, { field, time: onNextDay(time) });
  const behind = endTime ? daysBetween(toDay(endTime), startTime ? day : dayOf(time)) : 0;
  const end = endTime && behind > 0 ? moveTime(endTime, behind) : endTime;
  const changed = { ...workDay, date: dayOf(time), startTime: toLongTimeText(time), endTime: end };
  // A night that was moved to the day on which it ended brought its end to the next one. A duty of a day begins a bit earlier.
  const isMorning = isMoved && instantOf(startTime) - time.ms > DAY_MS / 2;
  const isTooLong = isMorning && end && lengthOf(changed) >= DAY_MS && lengthOf(workDay) < DAY_MS;
  return isTooLong ? { ...changed, endTime: moveTime(end, -1) } : changed;
}

const lengthOf = ({ startTime, endTime }: WorkDay) => instantOf(endTime) - instantOf(startTime);

/** A night shift that began only after midnight: its picker still shows the evening's day. */
function isAfterMidnight({ startTime, endTime }: WorkDay, picked: OffsetTime): boolean {
  if (!startTime || !endTime || toDay(startTime) !== dayOf(picked)) return false;
  const next = picked.ms + DAY_MS;
  return next < instantOf(endTime) && next - instantOf(startTime) <= NIGHT;
}

const onNextDay = (time: OffsetTime) => parseTime(moveTime(toRecordTime(time), 1)) ?? time;

/**
 * A clock that was ended only the next day shows that one in its picker: "4:00 PM" is meant for the day of the shift. Whoever
 * picks another day means that. Duties of a day or more are put right by little, or to about their hour.
 */
function isForgottenDay({ timerStart, startTime, endTime }: WorkDay, picked: OffsetTime): boolean {
  if (!startTime || !endTime) return false;
  // Midnight ends the day that the picker shows, too.
  const days = [picked, { ...picked, ms: picked.ms - 1 }].map(dayOf);
  const beyond = picked.ms - instantOf(startTime) - DAY_MS;
  const moved = Math.abs(picked.ms - instantOf(endTime));
  // Who types a duty of a day or more has chosen its days. The end of a shorter shift moves to the nearest one.
  const isDuty = instantOf(endTime) - instantOf(startTime) >= DAY_MS;
  if (!timerStart && (isDuty || moved <= DAY_MS / 2)) return false;
  // Nobody has left at a time that has not come yet.
  const isCorrected = moved > CORRECTION || picked.ms > Date.now();
  return days.includes(toDay(endTime)) && beyond >= CORRECTION / 2 && isCorrected;
}

/**
 * A shift that did not last for days ended at the first such time since its start. Where that would leave next to nothing of it,
 * its end is to be entered.
 */
export function withinDay(workDay: WorkDay): WorkDay {
  const end = parseTime(workDay.endTime);
  if (!end) return workDay;
  const sooner = sinceStart(workDay.startTime, end);
  const isKnown = sooner.ms - instantOf(workDay.startTime) >= BACK_AT_WORK;
  return { ...workDay, endTime: isKnown ? toLongTimeText(sooner) : null };
}

/** The first time since the start at which clocks show this. */
function sinceStart(startTime: WorkDay['startTime'], time: OffsetTime): OffsetTime {
  const onDay = (days: number) => parseTime(moveTime(toRecordTime(time), days)) ?? time;
  const days = daysBetween(dayOf(time), toDay(startTime));
  const first = onDay(days);
  return first.ms < instantOf(startTime) ? onDay(days + 1) : first;
}

/** A picker shows a break on the day on which the shift, or an end that was forgotten, lies. It belongs within the shift. */
export function onBreakDay({ startTime, endTime }: WorkDay, picked: OffsetTime): OffsetTime {
  const end = endTime ? instantOf(endTime) : Date.now();
  if (!startTime || (picked.ms >= instantOf(startTime) && picked.ms <= end)) return picked;
  const within = sinceStart(startTime, picked);
  return within.ms <= end ? within : picked;
}

export function withBreakTime(entry: WorkDayBreak, field: TimeField, time: OffsetTime): WorkDayBreak {
  const changed = { ...entry, [field]: toLongTimeText(time) };
  const { startTime, endTime } = changed;
  return startTime && endTime ? { ...changed, duration: breakLength(startTime, endTime) } : changed;
}
