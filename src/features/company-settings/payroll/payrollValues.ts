import { DEFAULT_OVERTIME_SETTINGS, DEFAULT_PAID_BREAKS_SETTINGS } from '@/domain/company/defaults';
import { formatCurrencyForDatabase } from '@/domain/pay/money';
import type { Company, OvertimeSettings, ShiftPremium } from '@/domain/records/company';
import { changedFields, mergeLists, type Together, withoutUndefined } from '@/domain/utils/mergeChanges';
import { readLeadingNumber } from '@/domain/utils/typedNumber';

/** Holds the texts of its two fields once they are typed in. */
export interface EditedOvertime extends Omit<OvertimeSettings, 'cutOffHours' | 'percentIncrease'> {
  cutOffHours: number | string;
  percentIncrease: number | string;
}
export type Premium = ShiftPremium & { id: string };
export type PayrollValues = ReturnType<typeof payrollValuesOf>;
export type StoredValues = ReturnType<typeof toStored>;

export interface PremiumError {
  noIncrease: boolean;
  noTimes: boolean;
  noDays: boolean;
}
/** By the premium's id. */
export type PremiumErrors = Record<string, PremiumError | undefined>;

export function payrollValuesOf(company: Company) {
  const overtimeSettings: EditedOvertime = { ...(company.overtimeSettings ?? DEFAULT_OVERTIME_SETTINGS) };
  return {
    overtimeSettings,
    paidBreaks: company.paidBreaks ?? DEFAULT_PAID_BREAKS_SETTINGS,
    shiftPremiums: (company.shiftPremiums ?? []).map((premium, index): Premium => ({ id: String(index), ...premium })),
    premiumsWithOvertime: company.premiumsWithOvertime,
    premiumBaseRateOvertime: company.premiumBaseRateOvertime,
    premiumsWithStat: company.premiumsWithStat,
    premiumBaseRateStat: company.premiumBaseRateStat,
    splitOvernightShifts: company.splitOvernightShifts,
  };
}

/** The values as they are stored. */
export const toStored = ({ overtimeSettings, shiftPremiums, ...rest }: PayrollValues, currencyCode?: string) => ({
  ...rest,
  overtimeSettings: {
    ...overtimeSettings,
    cutOffHours: readAmount(overtimeSettings.cutOffHours),
    percentIncrease: readAmount(overtimeSettings.percentIncrease),
  },
  shiftPremiums: formatFields(shiftPremiums, currencyCode),
});

/** One admin's "daily" must not meet another's 44 hours, nor a premium's days another's times. */
const OVERTIME: Together<StoredValues['overtimeSettings']> = [
  ['type', 'cutOffHours'],
  ['days', 'applyShiftStartDay'],
];
const PAID_MINUTES: Together<StoredValues['paidBreaks']> = [['enabled', 'allPaid', 'durationMins']];
const PREMIUM: Together<Premium> = [
  ['days', 'startTime', 'endTime'],
  ['wageIncrease', 'percentIncrease'],
];

/** Lays the edits since a start over the blocks as they are stored now, in which another admin may have worked meanwhile. */
export function layBlocks(start: StoredValues, edited: StoredValues) {
  const merge = (company: Company) => {
    const stored = toStored(payrollValuesOf(company), company.currencyCode);
    // What is switched off has lost the company's rules: then all counts that the page shows.
    const wasOn = start.overtimeSettings.enabled && stored.overtimeSettings.enabled;
    return {
      overtimeSettings:
        edited.overtimeSettings.enabled && !wasOn
          ? edited.overtimeSettings
          : {
              ...stored.overtimeSettings,
              ...changedFields(start.overtimeSettings, edited.overtimeSettings, OVERTIME),
            },
      paidBreaks: {
        ...stored.paidBreaks,
        ...changedFields(start.paidBreaks, edited.paidBreaks, PAID_MINUTES),
      },
      shiftPremiums: withoutUndefined(
        mergeLists(stored.shiftPremiums, start.shiftPremiums, edited.shiftPremiums, 'id', PREMIUM),
      ),
    };
  };
  return {
    overtimeSettings: (now: Company) => merge(now).overtimeSettings,
    paidBreaks: (now: Company) => merge(now).paidBreaks,
    shiftPremiums: (now: Company) => merge(now).shiftPremiums,
  };
}

export const overtimeErrors = (overtime?: EditedOvertime) => ({
  cutOff: overtime?.enabled === true && !isAmount(overtime.cutOffHours),
  percentIncrease: overtime?.enabled === true && !isAmount(overtime.percentIncrease),
});

export function validateFields(premiums: Premium[]): PremiumErrors {
  const errors: PremiumErrors = {};
  for (const premium of premiums) {
    const noIncrease = !hasIncrease(premium);
    const unscheduled = !(premium.startTime && premium.endTime) && !premium.days?.length;
    if (noIncrease || unscheduled) errors[premium.id] = { noIncrease, noTimes: unscheduled, noDays: unscheduled };
  }
  return errors;
}

/** A mark goes as soon as its field is being filled. */
export const remainingError = (error: PremiumError, premium: Premium): PremiumError => ({
  noIncrease: error.noIncrease && !hasIncrease(premium),
  noTimes: error.noTimes && !premium.startTime && !premium.endTime,
  noDays: error.noDays && !premium.days,
});

const formatFields = (premiums: Premium[], currencyCode?: string): Premium[] =>
  premiums.map((premium) => ({
    ...premium,
    ...(premium.wageIncrease && { wageIncrease: formatCurrencyForDatabase(premium.wageIncrease, currencyCode) }),
    ...(premium.days && { days: premium.days.length > 0 ? [...premium.days].sort((a, b) => a - b) : null }),
  }));

const hasIncrease = ({ wageIncrease, percentIncrease }: Premium) => isAmount(wageIncrease || (percentIncrease ?? ''));

function isAmount(typed: number | string): boolean {
  const amount = readAmount(typed);
  return Number.isFinite(amount) && amount >= 0;
}

const readAmount = (typed: number | string): number => Number(readLeadingNumber(String(typed)));
