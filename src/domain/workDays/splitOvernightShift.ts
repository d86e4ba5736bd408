import { assignBreaks, toBreakDuration, toMinutes } from '../pay/breakShares';
import { WorkDayFormats } from '../constants';
import { atClock, dayOf, MINUTE_MS, type OffsetTime, parseTime, toLongTimeText } from '../dates/dates';
import type { Company } from '../records/company';
import type { WorkDay, WorkDayBreak } from '../records/workDay';
import type { TimeSpan } from '../dates/timeSpans';
import { withoutUndefined } from '../utils/mergeChanges';
import { deriveId } from './derivedIds';
import { calculateDetailedDuration } from './durations';
import { splitTaskRuns } from './overnightTasks';

/** Whether a shift ends after the midnight that follows its start. */
export function isOvernightShift(workDay: WorkDay): boolean {
  const span = shiftSpan(workDay);
  return span !== null && span.end.ms > atClock(span.start, 0, 0, 1).ms;
}

/** Whether it is shown as one. Of a forgotten clock whose hours were corrected, the end that was pressed tells nothing. */
export function workedOvernight(workDay: WorkDay): boolean {
  const span = shiftSpan(workDay);
  if (!span || isTimed(workDay)) return isOvernightShift(workDay);
  const end = Math.min(span.end.ms, span.start.ms + workDay.duration);
  return end > atClock(span.start, 0, 0, 1).ms;
}

/** A half is never split again, though the first one may run over an earlier midnight. */
export function shouldSplitOvernightShift(workDay: WorkDay, company: Company): boolean {
  const isHalf = workDay.overnightEndId || workDay.overnightStartId;
  const splits = company.splitOvernightShifts && company.timeFormatOption === WorkDayFormats.detail;
  return Boolean(splits && !isHalf) && isOvernightShift(workDay);
}

/**
 * Cuts a shift at its last midnight into two linked work days; a record without times gives none. The ids of the halves
 * follow from the shift's own, so that a repeated save writes the same records. Ask `shouldSplitOvernightShift` first: this cuts
 * any shift with times, also one that ends before midnight.
 */
export function splitOvernightShift(workDay: WorkDay): WorkDay[] {
  const span = shiftSpan(workDay);
  if (!span) return [];
  const midnight = findMidnight(span);
  const midnightText = toLongTimeText(midnight);
  const endDay = dayOf(midnight);
  const [firstId, secondId] = getHalfIds(workDay.id);
  const timed = isTimed(workDay);
  const [firstHours, secondHours] = splitHours(workDay, span, midnight);
  const [firstTasks, secondTasks] = splitTaskRuns(workDay.tasks ?? [], midnight, firstHours.duration);
  const shift: WorkDay = {
    ...workDay,
    overnightShiftId: workDay.id,
    overnightStartTime: workDay.startTime || workDay.timerStart,
    overnightEndTime: workDay.endTime || workDay.timerEnd,
  };
  return [
    {
      ...shift,
      ...firstHours,
      ...(workDay.tasks && { tasks: firstTasks }),
      id: firstId,
      endTime: timed ? midnightText : null,
      overnightEndId: secondId,
      overnightEndDate: endDay,
    },
    {
      ...shift,
      ...secondHours,
      ...(workDay.tasks && { tasks: secondTasks }),
      id: secondId,
      date: midnightText,
      queryDate: endDay,
      startTime: timed ? midnightText : null,
      overnightStartId: firstId,
      overnightStartDate: workDay.queryDate,
      overnightLunchTime: firstHours.lunchTime,
    },
  ];
}

/** Under which ids the halves of a shift are filed once it is split. */
export function getHalfIds(shiftId: string): [first: string, second: string] {
  return [deriveId(shiftId, 'first half'), deriveId(shiftId, 'second half')];
}

/**
 * The break of a shift before midnight, in ms, as its second half tells it, and 0 for every other work day. Older halves do not:
 * their minutes without times were shared evenly, as far as they fitted.
 */
export function findBreakBeforeMidnight(workDay: WorkDay): number {
  const { overnightStartDate, overnightStartTime, overnightLunchTime, startTime, lunchTime, breaks } = workDay;
  // Its people can change the links between halves without an entry in the history, but not these dates.
  if (!overnightStartDate) return 0;
  if (overnightLunchTime) return toBreakDuration(overnightLunchTime);
  if (breaks) return 0;
  return Math.min(toBreakDuration(lunchTime), calculateDetailedDuration(overnightStartTime, '0', startTime));
}

type Hours = Pick<WorkDay, 'duration' | 'lunchTime' | 'breaks'>;

function isTimed(workDay: WorkDay): boolean {
  return Boolean(workDay.startTime && workDay.endTime);
}

function shiftSpan(workDay: WorkDay): TimeSpan | null {
  const start = parseTime(workDay.startTime || workDay.timerStart);
  const end = parseTime(workDay.endTime || workDay.timerEnd);
  return start && end && { start, end };
}

/** The last midnight before the end. Clocks change in the small hours, so that of the first night goes by the clock of the start. */
function findMidnight({ start, end }: TimeSpan): OffsetTime {
  const first = atClock(start, 0, 0, 1);
  const last = atClock({ ...end, ms: end.ms - 1 }, 0, 0);
  return dayOf(last) > dayOf(first) ? last : first;
}

function splitHours(workDay: WorkDay, { start, end }: TimeSpan, midnight: OffsetTime): [Hours, Hours] {
  const { breaks, lunchTime } = workDay;
  const [first, second] = breaks
    ? [timeBreaks(breaks, start, midnight), timeBreaks(breaks, midnight, end)]
    : shareBreakMinutes(lunchTime, start, midnight, end);
  if (isTimed(workDay)) return [first, second];
  // Hours without clock times are those entered, whatever the timer says.
  const duration = Math.min(first.duration, workDay.duration);
  return [
    { ...first, duration },
    { ...second, duration: workDay.duration - duration },
  ];
}

function timeBreaks(breaks: WorkDayBreak[], from: OffsetTime, to: OffsetTime): Hours {
  const { lunchTime, breaks: within } = assignBreaks(from, to, breaks);
  return { duration: calculateDetailedDuration(from, lunchTime, to), lunchTime, breaks: withoutUndefined(within) };
}

/** Each half takes half of the minutes; what does not fit into one goes to the other. */
function shareBreakMinutes(
  lunchTime: WorkDay['lunchTime'],
  start: OffsetTime,
  midnight: OffsetTime,
  end: OffsetTime,
): [Hours, Hours] {
  const minutes = toMinutes(lunchTime);
  const firstLength = calculateDetailedDuration(start, '0', midnight) / MINUTE_MS;
  const secondLength = calculateDetailedDuration(midnight, '0', end) / MINUTE_MS;
  const firstMinutes = Math.min(firstLength, Math.max(minutes / 2, minutes - secondLength));
  const hours = (from: OffsetTime, share: number, to: OffsetTime): Hours => ({
    duration: calculateDetailedDuration(from, String(share), to),
    lunchTime: lunchTime ? String(share) : null,
  });
  return [hours(start, firstMinutes, midnight), hours(midnight, minutes - firstMinutes, end)];
}
