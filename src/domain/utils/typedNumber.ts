/** As in "1 200" and "1’200", not in "7 30". */
const GROUPING_SPACE = /(\d)[\s'’](?=\d{3}(?!\d))/g;

/** As in "1.200.", which is on its way to "1.200.000", or a slip. */
const SECOND_SIGN = /([.,])(.*)\1$/;

/** As in "1..5", when a key was pressed twice. */
const DOUBLE_SIGN = /([.,])[.,]+/g;

/** Thousands, then the last sign and what stands behind it. */
const GROUPS = /^(\s*-?[1-9]\d{0,2}(?:([.,])\d{3})+)([.,])(.*)$/;

/**
 * Arabic digits as Latin ones, and any minus sign as that of the keyboard, without the signs that stand between thousands only, and
 * without one that is typed again before its digits follow.
 */
export const toLatinDigits = (typed: string): string =>
  typed
    .replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 0xf))
    .replaceAll('−', '-')
    .replaceAll('٬', '')
    .replace(GROUPING_SPACE, '$1')
    .replace(DOUBLE_SIGN, '$1')
    .replace(SECOND_SIGN, '$1$2');

/**
 * The digits of a typed number as code reads them: Latin ones, with a point before the decimals. Many keyboards offer only a
 * comma for that point, so one comma is never taken for thousands: those stand in amounts of money only.
 */
export function toPlainNumber(typed: string): string {
  const digits = toLatinDigits(typed);
  const [, thousands = '', groupingSign, sign, rest = ''] = GROUPS.exec(digits) ?? [];
  if (!sign) return digits.replace(/[,٫]/, '.');
  const isGroup = sign === groupingSign && /^\d{3}(?!\d)/.test(rest);
  return thousands.replaceAll(/[.,]/g, '') + (isGroup ? '' : '.') + rest;
}

/** Where no time can be meant: on some keyboards, Shift makes a colon of the point, and a semicolon of the comma. */
export const withoutShift = (typed: string): string => typed.replaceAll(':', '.').replaceAll(';', ',');

export const toPlainDecimal = (typed: string): string => toPlainNumber(withoutShift(typed));

/** Hours, the sign between them and the minutes, and as many digits of those as are typed yet. */
const TIME = /^\s*(\d+)\s*[:h]\s*([0-5]?\d?)(?!\d)/i;

const toMinutes = (hours: string, minutes: string) => Number(hours) * 60 + Number(minutes);

/** Hours as a plain number, also where they begin as a time: "7:30" and "7h30" are 7.5. */
export const toPlainHours = (typed: string): string =>
  toPlainNumber(typed).replace(TIME, (_, hours: string, minutes: string) =>
    String(Number((toMinutes(hours, minutes) / 60).toFixed(4))),
  );

/** Minutes as a plain number, also where they are typed as a time: "1:30" is 90. */
export const toPlainMinutes = (typed: string): string =>
  toPlainNumber(typed).replace(TIME, (_, hours: string, minutes: string) => String(toMinutes(hours, minutes)));

/** Hours before their unit: "8,5 h" and "8:30" are "8.5". Nothing for "7 1/2", which is not 7, and "150%". */
export function readLeadingNumber(typed: string): string | undefined {
  const [, sign = '', digits = ''] =
    /^(?:(-)|\+)?(\d*(?:\.\d+)?)(?!.*[\p{N}%٪])/u.exec(toPlainHours(typed.trim())) ?? [];
  return digits ? sign + digits.replace(/^\./, '0.') : undefined;
}
