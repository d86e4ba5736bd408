import type { WorkDaySegment } from './breakShares';
import { modifyLaborRate } from './laborRates';
import type { Company, ShiftPremium } from '../records/company';
import type { LaborRate } from '../records/laborRate';
import { findWorkDayOverlap, isTouched } from '../workDays/segments';

/**
 * Cuts a segment by the company's shift premiums, in time order; the highest rate takes the time that several premiums
 * share. Pieces outside them keep the segment's own rate. Empty when no premium can apply.
 */
export function applyShiftPremiums(company: Company, laborRate: LaborRate, segment: WorkDaySegment): WorkDaySegment[] {
  const premiums = company.shiftPremiums ?? [];
  const hasWage = Number(laborRate.baseRate) > 0;
  if (premiums.length === 0 || !hasWage || !segment.startTime || !segment.endTime) return [];
  // Most segments lie outside all premiums: those need no rates.
  if (!premiums.some((premium) => isTouched(segment, premium))) return findWorkDayOverlap(segment, []).combined;
  const windows = premiums
    .map((premium) => ({
      startTime: premium.startTime,
      endTime: premium.endTime,
      days: premium.days,
      laborRate: applyPremium(laborRate, premium),
    }))
    .sort((a, b) => Number(b.laborRate.modifiedRate) - Number(a.laborRate.modifiedRate));
  return findWorkDayOverlap(segment, windows).combined;
}

function applyPremium(laborRate: LaborRate, { wageIncrease, percentIncrease }: ShiftPremium): LaborRate {
  if (wageIncrease) return modifyLaborRate(laborRate, 'premium', 'flatAmount', 'compound', wageIncrease);
  if (!percentIncrease) return laborRate;
  return modifyLaborRate(laborRate, 'premium', 'percent', 'compound', 1 + Number(percentIncrease) / 100);
}
