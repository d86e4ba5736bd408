import { toBreakDuration, type WorkDaySegment } from './breakShares';
import { OvertimeTypes } from '../constants';
import { HOUR_MS, instantOf, parseTime, weekdayOf } from '../dates/dates';
import { getWorkWeekId } from '../dates/payPeriods';
import type { Company } from '../records/company';
import { findWorkDayOverlap } from '../workDays/segments';

/**
 * The time already counted toward the overtime cut-off, in ms, by work week or day and employee. One map serves one run
 * over all work days, whose order decides which hours become overtime.
 */
export type OvertimePeriods = Map<string, number>;

/** The overtime of a segment in ms. Counts the segment, paid break included, into the running totals. */
export function findOvertimeDuration(
  segment: WorkDaySegment,
  company: Company,
  paidBreak: number,
  overtimePeriods: OvertimePeriods,
): number {
  const settings = company.overtimeSettings;
  if (!settings?.enabled) return 0;

  const period =
    settings.type === OvertimeTypes.WEEKLY
      ? getWorkWeekId(company.payPeriod, company.cutOffs, segment.queryDate)
      : segment.queryDate;
  const key = `${period}/${segment.employeeID}`;
  const cutOff = Math.round(settings.cutOffHours * HOUR_MS);
  const counted = (overtimePeriods.get(key) ?? 0) + segment.duration + paidBreak;
  const overtime = Math.max(0, counted - cutOff);
  overtimePeriods.set(key, Math.min(counted, cutOff));

  if (!settings.days?.length) return overtime;
  if (settings.applyShiftStartDay || !segment.startTime || !segment.endTime) {
    const day = (settings.applyShiftStartDay && segment.overnightStartDate) || segment.queryDate;
    return settings.days.includes(weekdayOf(day)) ? segment.duration : overtime;
  }
  return Math.max(overtime, findWeekdayOvertime(segment, settings.days, overtime, paidBreak));
}

/** All time on overtime weekdays, and of the paid time after it what the cut-off makes overtime. */
function findWeekdayOvertime(
  segment: WorkDaySegment,
  days: readonly number[],
  overtime: number,
  paidBreak: number,
): number {
  const { overlaps, remaining } = findWorkDayOverlap(segment, [{ days }]);
  if (overlaps.length === 0) return 0;
  const duration = overlaps.reduce((sum, piece) => sum + piece.duration, 0);
  const lastEnd = Math.max(...overlaps.map((piece) => instantOf(piece.endTime)));
  const tail = remaining.find((piece) => parseTime(piece.startTime)?.ms === lastEnd);
  const paidTail = tail ? tail.duration + Math.min(toBreakDuration(tail.lunchTime), paidBreak) : 0;
  return duration + Math.min(paidTail, overtime);
}
