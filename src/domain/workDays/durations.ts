import { toMinutes } from '../pay/breakShares';
import { type DateInput, MINUTE_MS, parseTime, startOfMinute } from '../dates/dates';
import type { WorkDayBreak } from '../records/workDay';
import type { Maybe } from '../utils/types';

/** Worked time between two clock times. Listed breaks count before break minutes. */
export function calculateDetailedDuration(
  startTime: Maybe<DateInput>,
  breakMinutes: Maybe<string>,
  endTime: Maybe<DateInput>,
  breaks?: Maybe<readonly WorkDayBreak[]>,
): number {
  const start = parseTime(startTime);
  const end = parseTime(endTime);
  if (!start || !end) return 0;
  const breakTime = breaks?.length
    ? breaks.reduce((sum, { duration }) => sum + (duration ?? 0), 0)
    : toMinutes(breakMinutes) * MINUTE_MS;
  return Math.max(0, startOfMinute(end).ms - startOfMinute(start).ms - breakTime);
}

/** Worked time entered as hours, 7.5 too, and minutes. */
export function calculateDuration(hours: Maybe<string>, minutes: Maybe<string>): number {
  const ofHours = Math.round((parseFloat(hours ?? '') || 0) * 60);
  return Math.max(0, ofHours + (parseInt(minutes ?? '', 10) || 0)) * MINUTE_MS;
}

/** Whether typed hours bring their minutes along: 8.5 over "7 | 30" would be 9 hours. */
export const tellMinutes = (hours: string): boolean => /\.\d/.test(hours);

/** Break minutes of a list of breaks; running ones do not count yet. */
export function getLunchTimeFromBreaks(breaks: Maybe<readonly WorkDayBreak[]>): string {
  const minutes = (breaks ?? []).reduce((sum, { duration }) => Math.round(sum + (duration ?? 0) / MINUTE_MS), 0);
  return String(minutes);
}

export function calcLunchTimeMs(breakMinutes: unknown): number | undefined {
  return typeof breakMinutes === 'string' ? Number(breakMinutes) * MINUTE_MS : undefined;
}
