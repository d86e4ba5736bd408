import { OvertimeTypes, PayPeriods } from '../constants';
import type { Company, CompanyFeatures } from '../records/company';

/** The two views of a day. */
export const ListFilters = { timesheet: 'timesheet', schedule: 'schedule' } as const;
export type ListFilters = (typeof ListFilters)[keyof typeof ListFilters];

/** The view that a day opens with; a work day to be shown asks for the timesheets. */
export function getInitialListFilter(
  features: CompanyFeatures,
  shown?: { workDay?: string; schedule?: string },
): ListFilters {
  if (shown?.workDay && features.timesheets) return ListFilters.timesheet;
  return features.scheduling ? ListFilters.schedule : ListFilters.timesheet;
}

export const hasOvertime = (company: Company): boolean => Boolean(company.overtimeSettings?.enabled);

export function isWeeklyOvertimeEnabled(company: Company | null | undefined): boolean {
  const overtime = company?.overtimeSettings;
  return Boolean(overtime?.enabled) && overtime?.type === OvertimeTypes.WEEKLY;
}

/** Whether the days before a range count toward its overtime. Pay periods that are made of work weeks begin with one. */
export function countsDaysBeforeRange(company: Company): boolean {
  const { payPeriod } = company;
  return isWeeklyOvertimeEnabled(company) && payPeriod !== PayPeriods.WEEKLY && payPeriod !== PayPeriods.BI_WEEKLY;
}
