import { ListFilters } from '@/domain/company/companySwitches';
import { addDays } from '@/domain/dates/dates';
import type { CompanyFeatures } from '@/domain/records/company';

// An address may hold anything.

export function readDay(text: string | undefined): string | undefined {
  return text && /^[12]\d{3}-\d\d-\d\d$/.test(text) && addDays(text, 0) === text ? text : undefined;
}

/** Only a list that the company has: without the filter there would be no way to the other. */
export function readFilter(text: string | undefined, features: CompanyFeatures): ListFilters | undefined {
  if (text === ListFilters.timesheet && features.timesheets) return text;
  return text === ListFilters.schedule && features.scheduling ? text : undefined;
}

/** Ids become part of a path in the database. */
export function readId(text: string | undefined): string | undefined {
  return text && !/[/.#$[\]]/.test(text) ? text : undefined;
}
