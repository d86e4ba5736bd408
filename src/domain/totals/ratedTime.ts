/*
 * Splits a piece of a work day into times of one category and rate, and prices them at the
 * modified rate. A holiday settles the category at once; otherwise the overtime share is found
 * first and the rest is regular. Pieces must arrive in the order they were worked, because
 * overtimePeriods carries hours from one call to the next.
 */
import type { WorkDaySegment } from '../pay/breakShares';
import { modifyLaborRate } from '../pay/laborRates';
import { findOvertimeDuration, type OvertimePeriods } from '../pay/overtime';
import { getCost } from '../company/people';
import type { Company } from '../records/company';
import type { Holiday } from '../records/holiday';
import type { LaborRate } from '../records/laborRate';

/** Time of one kind at one rate. */
export interface RatedTime {
  category: 'regular' | 'overtime' | 'statWorked';
  laborRate: LaborRate;
  duration: number;
  cost: number;
}

/**
 * What a piece of a work day is paid for: time worked on a holiday, or regular time, which includes the paid break, and
 * overtime. Only the latter two count into the running overtime totals.
 */
export function ratePiece(
  piece: WorkDaySegment,
  laborRate: LaborRate,
  paidBreak: number,
  holiday: Holiday | undefined,
  { company, overtimePeriods }: { company: Company; overtimePeriods: OvertimePeriods },
): RatedTime[] {
  // Returning here keeps holiday hours out of overtimePeriods; the paid break is not added either.
  if (holiday)
    return [toRatedTime('statWorked', getStatRate(company, holiday, laborRate), Math.max(0, piece.duration))];
  const overtime = findOvertimeDuration(piece, company, paidBreak, overtimePeriods);
  // The piece's duration lacks the paid break. With 34 hours already counted toward a limit of 40,
  // a piece of 8 hours and a paid break of 0.5 has 2.5 of overtime and 6 regular.
  const regular = Math.max(0, piece.duration + paidBreak - overtime);
  const times: RatedTime[] = [];
  if (regular > 0) times.push(toRatedTime('regular', laborRate, regular));
  if (overtime > 0) times.push(toRatedTime('overtime', getOvertimeRate(company, laborRate), overtime));
  return times;
}

export function getStatRate(company: Company, holiday: Holiday, laborRate: LaborRate): LaborRate {
  const rule = company.premiumBaseRateStat ? 'compound' : 'addition';
  const factor = holiday.percentIncrease;
  return modifyLaborRate(laborRate, 'holiday', 'percent', rule, factor, company.premiumsWithStat ? [] : ['premium']);
}

function getOvertimeRate(company: Company, laborRate: LaborRate): LaborRate {
  // Under 'addition' a wage of 20 with a 10 percent premium and a factor of 1.5 becomes 20 + 2 +
  // 10 = 32, not 22 × 1.5 = 33.
  const rule = company.premiumBaseRateOvertime ? 'compound' : 'addition';
  const factor = company.overtimeSettings?.percentIncrease ?? 1;
  return modifyLaborRate(
    laborRate,
    'overtime',
    'percent',
    rule,
    factor,
    company.premiumsWithOvertime ? [] : ['premium'],
  );
}

function toRatedTime(category: RatedTime['category'], laborRate: LaborRate, duration: number): RatedTime {
  return { category, laborRate, duration, cost: getCost(duration, laborRate.modifiedRate) };
}
