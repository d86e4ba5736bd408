import { Features } from '@/domain/constants';
import { recordHasTimeOff } from '@/domain/recordedDates/dayChecks';
import type { RecordedDate } from '@/domain/records/recordedDate';

export interface DayMarks {
  worked: boolean;
  scheduled: boolean;
  timeOff: boolean;
}

/** Whose days a calendar marks: everybody's unless one of the two is given. */
export interface MarksOf {
  userId?: string | null;
  jobId?: string | null;
}

export interface Disc {
  /** An entry of the theme's colours. */
  color: 'timeOffColor' | 'highlight' | 'darkGrey' | 'white';
  size: number;
}

export function getDayMarks(
  record: RecordedDate | undefined,
  { userId, jobId }: MarksOf,
  features: Partial<Record<Features, boolean>>,
): DayMarks {
  const work = userId ? record?.user?.[userId] : jobId ? record?.job?.[jobId] : record?.user;
  const { schedule } = record ?? {};
  const schedules = userId ? schedule?.user?.[userId]?.length : jobId ? schedule?.job?.[jobId]?.length : schedule;
  return {
    worked: Boolean(features[Features.TIMESHEETS] && work),
    scheduled: Boolean(features[Features.SCHEDULING] && schedules),
    timeOff: recordHasTimeOff(record, userId),
  };
}

/** The discs behind a day's number, largest first: each leaves a ring of the one before it. */
export function getDiscs(marks: DayMarks & { holiday: boolean; selected: boolean }, dayHeight: number): Disc[] {
  const { worked, scheduled, timeOff, holiday, selected } = marks;
  const stack: Disc['color'][] = [];
  if (holiday || timeOff) stack.push('timeOffColor');
  if (scheduled || worked) stack.push('highlight');
  if (selected) stack.push('darkGrey');
  else if (stack.length > 0) stack.push(worked ? 'highlight' : 'white');
  const largest = dayHeight + 7 * (stack.length - (selected ? 1 : 2));
  return stack.map((color, index) => ({ color, size: largest - 8 * index }));
}
