import { toPlainNumber } from '@/domain/utils/typedNumber';

/** With a point between hours and minutes, also for "8:30", "8h30" and "8 30". */
export const toPlainTime = (typed: string): string => toPlainNumber(typed).replace(/(\d)[\s:h]+/i, '$1.');

/**
 * Hours, and the minutes once they have begun: behind a point, or with the first digit that cannot belong to the hour. Three
 * digits are a short hour and its minutes, as in "130", until a fourth makes 13:05 of them.
 */
export function splitTime(typed: string): { hours: string; minutes?: string } {
  const [, hours, minutes] = /^\s*(\d{1,2})\.(\d+)/.exec(typed) ?? [];
  if (hours) return { hours, minutes };
  const digits = typed.replace(/\D/g, '');
  const isShort = /^[1-9][0-5]\d$/.test(digits) || Number(digits.slice(0, 2)) > 24;
  const end = isShort ? 1 : 2;
  return { hours: digits.slice(0, end), minutes: digits.slice(end) || undefined };
}
