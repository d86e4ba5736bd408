const ZERO_DECIMAL_CURRENCIES = new Set('BIF CLP DJF GNF JPY KMF KRW MGA PYG RWF UGX VND VUV XAF XOF XPF'.split(' '));

export function isZeroDecimalCurrency(currency: string): boolean {
  return ZERO_DECIMAL_CURRENCIES.has(currency.toUpperCase());
}

/** An amount as people read it, in the number format of the device. */
export function localizeCurrency(amount: number | string = 0, currency?: string | null): string {
  return moneyFormat(currency || 'USD').format(Number(amount) || 0);
}

/** An amount as typed, turned into the decimal text that is stored; "" when there is no number in it. */
export function formatCurrencyForDatabase(text: string, currency = 'USD'): string {
  const amount = parseFloat(text.replace(',', '.'));
  return Number.isFinite(amount) ? amount.toFixed(isZeroDecimalCurrency(currency) ? 0 : 2) : '';
}

// Making a format costs far more than using it, and lists show hundreds of amounts.
const formats = new Map<string, Intl.NumberFormat>();

function moneyFormat(currency: string): Intl.NumberFormat {
  const format = formats.get(currency) ?? makeMoneyFormat(currency);
  formats.set(currency, format);
  return format;
}

function makeMoneyFormat(currency: string): Intl.NumberFormat {
  for (const currencyDisplay of ['narrowSymbol', 'symbol'] as const) {
    try {
      return new Intl.NumberFormat(undefined, { style: 'currency', currency, currencyDisplay });
    } catch {
      // Older platforms refuse the narrow symbol.
    }
  }
  // No currency code at all: the amount alone is still right.
  return new Intl.NumberFormat(undefined, { minimumFractionDigits: 2, maximumFractionDigits: 2 });
}
