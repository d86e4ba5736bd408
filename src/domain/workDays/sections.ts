import { formatWorkDays } from '../recordedDates/workDaysCache';
import type { WorkDay } from '../records/workDay';

export interface WorkDaySection {
  /** "YYYY-MM-DD" */
  title: string;
  data: WorkDay[];
}

/** Groups work days by day, newest day first; within a day they keep their order. */
export function buildWorkDaySections(workDays: readonly WorkDay[]): WorkDaySection[] {
  const sections = [...formatWorkDays(workDays)].map(([title, data]) => ({ title, data }));
  return sections.sort((a, b) => (a.title < b.title ? 1 : -1));
}
