import { WorkDayFormats } from '../constants';
import type { Company } from '../records/company';
import type { WorkDay, WorkDayTimer } from '../records/workDay';
import type { Maybe } from '../utils/types';

/**
 * A saved work day can be clocked into again only where hours are recorded without times and places: the new run is added
 * to its hours.
 */
export function canClockIn(
  workDay: Maybe<Pick<WorkDay, 'startDate'> & { id?: string }>,
  runningTimer: Maybe<WorkDayTimer>,
  user: unknown,
  timeFormatOption: Maybe<WorkDayFormats>,
  gpsTimesheets: boolean,
): boolean {
  if (!user || runningTimer || workDay?.startDate) return false;
  return !workDay?.id || (timeFormatOption === WorkDayFormats.simple && !gpsTimesheets);
}

export function canClockOut(workDay: Maybe<WorkDay>): boolean {
  return Boolean(workDay?.startDate);
}

export function canStartLunch(workDay: Maybe<WorkDay>, company: Maybe<Company>): boolean {
  return Boolean(workDay?.startDate && workDay.startTime) && company?.timeFormatOption === WorkDayFormats.detail;
}

export function canEditTimesheets(company: Maybe<Company>, isAdmin: boolean): boolean {
  return isAdmin || company?.restrictTimesheetEditing !== true;
}
