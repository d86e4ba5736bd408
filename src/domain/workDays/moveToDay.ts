import { DAY_MS, daysBetween, parseTime, toDay, wallClock } from '../dates/dates';
import type { WorkDay } from '../records/workDay';
import { toRecordTime } from './clockTime';

/** Members can write any text as the `date` of a shift. The day under which it is filed then stands for it. */
export function withDay<Dated extends Pick<WorkDay, 'date' | 'queryDate'>>(workDay: Dated): Dated {
  return workDay.date && toDay(workDay.date) ? workDay : { ...workDay, date: workDay.queryDate };
}

/** The same shift on another day: start, end, breaks and tasks keep their clock times. */
export function moveToDay(workDay: WorkDay, day: string): WorkDay {
  const days = daysBetween(toDay(withDay(workDay).date), day);
  if (!days) return workDay;
  const move = <Span extends Times>(span: Span) => withTimes(span, (text) => moveTime(text, days));
  return { ...move(workDay), date: day, breaks: workDay.breaks?.map(move), tasks: workDay.tasks?.map(move) };
}

type Times = Pick<WorkDay, 'startTime' | 'endTime'>;

/** A shift, a break or a run of a task with its times written anew. */
export const withTimes = <Span extends Times>(span: Span, write: (text: string) => string): Span => ({
  ...span,
  startTime: span.startTime && write(span.startTime),
  endTime: span.endTime && write(span.endTime),
});

/** A time of the device's zone follows its clock changes; of other zones only the offset is known. */
export function moveTime(text: string, days: number): string {
  const time = parseTime(text);
  if (!time) return text;
  const moved = { ...time, ms: time.ms + days * DAY_MS };
  const isLocal = parseTime(time.ms)?.offset === time.offset;
  return toRecordTime((isLocal && parseTime(wallClock(moved).format('YYYY-MM-DDTHH:mm:ss'))) || moved);
}
