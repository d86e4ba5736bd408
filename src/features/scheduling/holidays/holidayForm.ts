import type { EmployeesById } from '@/domain/company/people';
import type { Holiday, StatPayEntry } from '@/domain/records/holiday';
import { readLeadingNumber } from '@/domain/utils/typedNumber';

export interface HolidayForm {
  title: string;
  /** As typed. */
  percentIncrease: string;
  statPay: StatPayEntry[];
}

export type StatPayValues = Omit<StatPayEntry, 'employeeId'>;

export const DEFAULT_MULTIPLIER = '1.5';

export const toHolidayForm = (holiday?: Holiday | null): HolidayForm => ({
  title: holiday?.title ?? '',
  percentIncrease: String(holiday?.percentIncrease ?? DEFAULT_MULTIPLIER),
  statPay: holiday?.statPay ?? [],
});

export const toHoliday = (date: string, form: HolidayForm): Holiday => ({
  date,
  title: form.title.trim(),
  percentIncrease: Number(readLeadingNumber(form.percentIncrease)),
  statPay: form.statPay,
});

/** Hours or an amount as they are stored: decimal text with a point. Nothing for what is negative or no number. */
export function readAmount(typed: string): string | undefined {
  const text = readLeadingNumber(typed);
  return text?.startsWith('-') ? undefined : text;
}

/** The number, or the key of the text that says what is wrong with it. */
export function readMultiplier(typed: string) {
  if (!typed.trim()) return 'holiday:empty_percent_error_message';
  const text = readLeadingNumber(typed);
  if (!text) return 'holiday:isnan_percent_error_message';
  return Number(text) > 0 ? Number(text) : 'holiday:negative_percent_error_message';
}

export const withoutStatPay = (statPay: readonly StatPayEntry[], ids: readonly string[]): StatPayEntry[] =>
  statPay.filter(({ employeeId }) => !ids.includes(employeeId));

/** Gives these people the same pay. By name, those without a record last. */
export function withStatPay(
  statPay: readonly StatPayEntry[],
  ids: readonly string[],
  { hours, flatAmount }: StatPayValues,
  users: EmployeesById,
): StatPayEntry[] {
  // Both kinds are named, so that a merge with somebody else's entry cannot leave both set.
  const entries = [...withoutStatPay(statPay, ids), ...ids.map((employeeId) => ({ employeeId, hours, flatAmount }))];
  return entries.sort((a, b) => {
    const [first, second] = [users[a.employeeId], users[b.employeeId]];
    return first && second ? first.name.localeCompare(second.name) : Number(!first) - Number(!second);
  });
}
