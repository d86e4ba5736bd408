import { deviceNumber } from './format';

/** A comma that stands between thousands, as in "1,200" and "12,34,567". */
const GROUPING_COMMA = /,(?=\d{2,3},|\d{3}(?!\d))/g;

/** A sign before three digits and another sign, as in "1.200,50", stands between thousands wherever it was typed. */
const GROUPING_SIGN = /([.,])\d{3}(?=[.,])/;

/** As in "1 200" and "1’200", not in "7 30". */
const GROUPING_SPACE = /(\d)[\s'’](?=\d{3}(?!\d))/g;

/** Arabic digits as Latin ones, and any minus sign as that of the keyboard, without the signs that stand between thousands only. */
export const toLatinDigits = (typed: string): string =>
  typed
    .replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 0xf))
    .replaceAll('−', '-')
    .replaceAll('٬', '')
    .replace(GROUPING_SPACE, '$1');

/**
 * The digits of a typed number as code reads them: Latin ones, with a point before the decimals. Many keyboards offer only
 * a comma for that point, so it stands for thousands only where the device writes them so.
 */
export function toPlainNumber(typed: string, device: Intl.NumberFormat = deviceNumber): string {
  const digits = toLatinDigits(typed);
  const [, groupingSign] = GROUPING_SIGN.exec(digits) ?? [];
  const text = groupingSign ? digits.replaceAll(groupingSign, '') : digits;
  const groupsWithComma = device.format(1_000_000).includes(',');
  return (groupsWithComma ? text.replace(GROUPING_COMMA, '') : text).replace(/[,٫]/, '.');
}

/** Hours as a plain number, also where they begin as a time: "7:30" and "7h30" are 7.5. */
export const toPlainHours = (typed: string): string =>
  toPlainNumber(typed).replace(/^\s*(\d+)\s*[:h]\s*([0-5]\d)(?!\d)/i, (_, hours: string, minutes: string) =>
    String(Number((Number(hours) + Number(minutes) / 60).toFixed(4))),
  );
