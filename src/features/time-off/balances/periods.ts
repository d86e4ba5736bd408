import { addMonths, yearOf } from '@/domain/dates/dates';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import { getPolicyPeriod } from '@/domain/timeOff/balances';
import { formatDays } from '../requestTexts';

export const moveIntoYear = (day: string, year: number): string => addMonths(day, (year - yearOf(day)) * 12);

/** "2024", or "Jul 2023 - Jun 2024" for a policy with a year of its own. */
export const formatPeriod = (day: string, policy: TimeOffPolicy | undefined): string =>
  policy?.yearEnd ? formatDays(getPolicyPeriod(day, policy.yearEnd), 'MMM YYYY') : day.slice(0, 4);
