import { deviceNumber } from '../utils/format';
import { toLatinDigits, toPlainNumber, withoutShift } from '../utils/typedNumber';

const ZERO_DECIMAL_CURRENCIES = new Set('BIF CLP DJF GNF JPY KMF KRW MGA PYG RWF UGX VND VUV XAF XOF XPF'.split(' '));

export function isZeroDecimalCurrency(currency: string): boolean {
  return ZERO_DECIMAL_CURRENCIES.has(currency.toUpperCase());
}

/** An amount as people read it, in the number format of the device unless a locale is given. */
export function localizeCurrency(amount: number | string = 0, currency?: string | null, locale?: string): string {
  const text = moneyFormat(currency || 'USD', locale).numbers.format(roundMoney(Number(amount) || 0, currency));
  // Arabic has this even as the narrow symbol, and right to left it reads "$US".
  return text.replace('US$', '$');
}

/** Reports and invoices are English, whatever the language of the machine that writes them. */
export function formatDocumentMoney(amount: number | string | undefined, currency?: string): string {
  return localizeCurrency(amount, currency, 'en-US');
}

/** An amount as it is shown and printed: to the decimals of its currency, halves away from zero. */
export function roundMoney(amount: number, currency?: string | null): number {
  const factor = 10 ** moneyFormat(currency || 'USD').decimals;
  // Half an hour at 20.15 is a tie at 10.075, which binary arithmetic leaves a hair to either side.
  const units = Math.round(Number(Math.abs(amount * factor).toFixed(6)));
  return (Math.sign(amount) * units) / factor + 0;
}

/** What stands before the last sign of a number, that sign, and the digits behind it. */
const LAST_SIGN = /^(-?[\d.,]*\d)([.,])(\d*)$/;

/**
 * An amount as it is being typed or pasted, in the digits that code reads. "50.000" is fifty thousand where amounts are written so,
 * and everywhere in a currency without decimals. Not for stored texts: their point always stands before the decimals.
 */
export function toPlainAmount(typed: string, currency?: string | null, device = deviceNumber): string {
  const format = moneyFormat(currency || 'USD', device.resolvedOptions().locale);
  // Without a number, the symbol is a wrong key.
  const amount = /\p{Nd}/u.test(typed) ? typed.trim().replace(format.symbol, '$1') : typed;
  const digits = toLatinDigits(withoutShift(amount)).replace(/^\s+|[\s'’]+$/g, '');
  const [, head = '', sign, rest = ''] = LAST_SIGN.exec(digits) ?? [];
  const thousands = head.replaceAll(/[.,]/g, '');
  if (!sign) return toPlainNumber(digits);
  if (isBetweenThousands(head, sign, rest, format)) return thousands + rest;
  if (thousands === head || head.includes(sign)) return toPlainNumber(digits);
  // While a digit of "1,234.50" is corrected, it is "1,34.50". But "28.50," was a slip, and is no 2850.
  return rest || toPlainAmount(head, currency, device) === thousands ? `${thousands}.${rest}` : toPlainNumber(digits);
}

/** With several such signs the groups may be odd: while a digit of "12.500.000" is corrected, it is "12.50.000". */
function isBetweenThousands(head: string, sign: string, rest: string, format: MoneyFormat): boolean {
  const { decimals, groupingSign, hasPairs } = format;
  const isPair = hasPairs && /,\d\d(,|$)/.test(head);
  if (head.includes(sign)) return decimals === 0 || rest.length >= 3 || isPair;
  // Also "1,2000" and "1200,000", as a zero more makes of "1,200" and "120,000".
  if (rest.length < 3 || !/^-?[1-9]\d*$/.test(head)) return false;
  return decimals === 0 || (decimals < 3 && sign === groupingSign && /^-?\d{1,3}$/.test(head));
}

/** A stored amount as a field shows it. Where a point stands between thousands, "20.50" with another digit would be 20,505. */
export function toTypedAmount(amount: string, currency?: string | null, device = deviceNumber): string {
  const { decimals, groupingSign } = moneyFormat(currency || 'USD', device.resolvedOptions().locale);
  // With all of its cents: who corrects those of "349.5" deletes two digits.
  const shown = amount.replace(/\.(\d+)$/, (cents) =>
    decimals === 0 && cents === '.00' ? '' : cents.padEnd(decimals + 1, '0'),
  );
  return groupingSign === '.' ? shown.replace('.', ',') : shown;
}

/** An amount as typed, turned into the decimal text that is stored; "" when there is no number in it. */
export function formatCurrencyForDatabase(text: string, currency = 'USD'): string {
  const amount = parseFloat(toPlainNumber(text));
  return Number.isFinite(amount) ? amount.toFixed(isZeroDecimalCurrency(currency) ? 0 : 2) : '';
}

/** Amounts in these are written as "12,34,567" whatever the language of the device. */
const IN_PAIRS = new Set(['BDT', 'INR', 'LKR', 'NPR', 'PKR']);

// Making a format costs far more than using it, and lists show hundreds of amounts.
const formats = new Map<string, MoneyFormat>();

interface MoneyFormat {
  numbers: Intl.NumberFormat;
  decimals: number;
  /** Between thousands, when it is a point or a comma. Where a space is written there, many type a point. */
  groupingSign?: string;
  /** As in "12,34,567". */
  hasPairs: boolean;
  /** Finds the currency before or behind an amount, as in "US$ 50", "50 kr" and "SEK 50". "12€50" is no 1250. */
  symbol: RegExp;
}

function moneyFormat(currency: string, locale?: string): MoneyFormat {
  const key = locale ? `${locale} ${currency}` : currency;
  let format = formats.get(key);
  if (!format) {
    const numbers = makeMoneyFormat(currency, locale);
    const million = numbers.format(1_000_000);
    const groupingSign = /^\D*\d+([.,])/.exec(million)?.[1] ?? (/\s\d{3},\d/.test(million) ? '.' : undefined);
    const decimals = numbers.resolvedOptions().maximumFractionDigits ?? 2;
    const hasPairs = /,\d\d,/.test(million) || IN_PAIRS.has(currency.toUpperCase());
    const names = [currency, million].flatMap((text) => /\p{L}+/u.exec(text) ?? []);
    const written = `\\s*(?:[A-Z]{0,2}\\p{Sc}|(?:${names.join('|')})\\.?)\\s*`;
    const symbol = new RegExp(`^([-−]?)${written}|${written}$`, 'u');
    format = { numbers, decimals, groupingSign, hasPairs, symbol };
    formats.set(key, format);
  }
  return format;
}

/** Those without two. Phones have tables of their own, by which an iPhone would take 25.000 rupiahs for 25. */
const DECIMALS = new Map([
  ...'AFN ALL BIF CLP COP DJF GNF HUF IDR IQD IRR ISK JPY KMF KPW KRW LAK LBP MGA MMK PKR PYG RWF SLL SOS SYP UGX VND VUV XAF XOF XPF YER'
    .split(' ')
    .map((code) => [code, 0] as const),
  ...'BHD JOD KWD LYD OMR TND'.split(' ').map((code) => [code, 3] as const),
]);

function makeMoneyFormat(currency: string, locale: string | undefined): Intl.NumberFormat {
  const digits = DECIMALS.get(currency.toUpperCase()) ?? 2;
  const decimals = { minimumFractionDigits: digits, maximumFractionDigits: digits };
  for (const currencyDisplay of ['narrowSymbol', 'symbol'] as const) {
    try {
      return new Intl.NumberFormat(locale, { style: 'currency', currency, currencyDisplay, ...decimals });
    } catch {
      // Older platforms refuse the narrow symbol.
    }
  }
  // No currency code at all: the amount alone is still right.
  return new Intl.NumberFormat(locale, decimals);
}
