import type { WorkDaySegment } from './breakShares';
import { parseTime, weekdayOfEnd, weekdayOfTime } from '../dates/dates';
import { modifyLaborRate } from './laborRates';
import type { Company, ShiftPremium } from '../records/company';
import type { LaborRate } from '../records/laborRate';
import type { WorkDay } from '../records/workDay';
import { findWorkDayOverlap, isTouched } from '../workDays/segments';

/**
 * Cuts a segment by the company's shift premiums, in time order; the highest rate takes the time that several premiums
 * share. Pieces outside them keep the segment's own rate. Empty when no premium can apply. `shift` is the work day that
 * the segment was cut from.
 */
export function applyShiftPremiums(
  company: Company,
  laborRate: LaborRate,
  segment: WorkDaySegment,
  shift: Shift = segment,
): WorkDaySegment[] {
  const hasWage = Number(laborRate.baseRate) > 0;
  if (!company.shiftPremiums?.length || !hasWage || !segment.startTime || !segment.endTime) return [];
  const premiums = company.shiftPremiums;
  // Most segments lie outside all premiums: those need no rates.
  if (!premiums.some((premium) => isTouched(segment, forShift(premium, shift))))
    return findWorkDayOverlap(segment, []).combined;
  const windows = premiums
    .map((premium) => ({
      startTime: premium.startTime,
      endTime: premium.endTime,
      days: forShift(premium, shift).days,
      laborRate: applyPremium(laborRate, premium),
    }))
    .sort((a, b) => Number(b.laborRate.modifiedRate) - Number(a.laborRate.modifiedRate));
  return findWorkDayOverlap(segment, windows).combined;
}

type Shift = Pick<WorkDaySegment, 'startTime' | 'endTime'> & Pick<WorkDay, 'overnightEndDate'>;

/** Hours of certain weekdays count for all of a shift that starts or ends on one, however its tasks cut it. */
function forShift(premium: ShiftPremium, { startTime, endTime, overnightEndDate }: Shift): ShiftPremium {
  const { days } = premium;
  if (!days || !premium.startTime || !premium.endTime) return premium;
  const [start, end] = [parseTime(startTime), parseTime(endTime)];
  // The first half of a split night goes on into the next day.
  const endWeekday = end && (overnightEndDate ? weekdayOfTime(end) : weekdayOfEnd(end));
  const isOnDays = [start && weekdayOfTime(start), endWeekday].some((day) => day !== null && days.includes(day));
  return isOnDays ? { ...premium, days: null } : premium;
}

function applyPremium(laborRate: LaborRate, { wageIncrease, percentIncrease }: ShiftPremium): LaborRate {
  if (wageIncrease) return modifyLaborRate(laborRate, 'premium', 'flatAmount', 'compound', wageIncrease);
  if (!percentIncrease) return laborRate;
  return modifyLaborRate(laborRate, 'premium', 'percent', 'compound', 1 + Number(percentIncrease) / 100);
}
