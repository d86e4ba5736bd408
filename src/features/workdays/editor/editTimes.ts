import {
  DAY_MS,
  dayOf,
  daysBetween,
  type OffsetTime,
  parseTime,
  toDay,
  toLongTimeText,
  wallClock,
} from '@/domain/dates/dates';
import type { WorkDay, WorkDayBreak } from '@/domain/records/workDay';
import { breakLength } from '@/domain/workDays/lunchTimer';

export type TimeField = 'startTime' | 'endTime';

/** The same shift on another day: start, end, breaks and tasks keep their clock times. */
export function moveToDay(workDay: WorkDay, day: string): WorkDay {
  const days = daysBetween(toDay(workDay.date), day);
  if (!days) return workDay;
  const move = <Span extends Pick<WorkDay, TimeField>>(span: Span): Span => ({
    ...span,
    startTime: span.startTime && moveTime(span.startTime, days),
    endTime: span.endTime && moveTime(span.endTime, days),
  });
  return { ...move(workDay), date: day, breaks: workDay.breaks?.map(move), tasks: workDay.tasks?.map(move) };
}

/** The start dates the work day, and an end that it leaves days behind comes along. */
export function withTime(workDay: WorkDay, field: TimeField, time: OffsetTime): WorkDay {
  const [day, text] = [dayOf(time), toLongTimeText(time)];
  if (field === 'endTime') return { ...workDay, endTime: text, date: workDay.startTime ? workDay.date : day };
  const { endTime } = workDay;
  const behind = endTime ? daysBetween(toDay(endTime), day) : 0;
  return {
    ...workDay,
    date: day,
    startTime: text,
    endTime: endTime && behind > 0 ? moveTime(endTime, behind) : endTime,
  };
}

export function withBreakTime(entry: WorkDayBreak, field: TimeField, time: OffsetTime): WorkDayBreak {
  const changed = { ...entry, [field]: toLongTimeText(time) };
  const { startTime, endTime } = changed;
  return startTime && endTime ? { ...changed, duration: breakLength(startTime, endTime) } : changed;
}

/** A time of the device's zone follows its clock changes; of other zones only the offset is known. */
function moveTime(text: string, days: number): string {
  const time = parseTime(text);
  if (!time) return text;
  const moved = { ...time, ms: time.ms + days * DAY_MS };
  const isLocal = parseTime(time.ms)?.offset === time.offset;
  return toLongTimeText((isLocal && parseTime(wallClock(moved).format('YYYY-MM-DDTHH:mm:ss'))) || moved);
}
