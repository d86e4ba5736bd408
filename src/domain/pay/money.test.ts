import { formatCurrencyForDatabase, localizeCurrency, roundMoney, toPlainAmount, toTypedAmount } from './money';

test.each([
  ['12,5', 'EUR', '12.50'],
  ['1.234,5', 'EUR', '1234.50'],
  [' 7 dollars', undefined, '7.00'],
  ['99.999', 'JPY', '100'],
  ['5', 'jpy', '5'],
  ['free', 'USD', ''],
  ['', 'USD', ''],
])('%j typed for %s is stored as %j', (text, currency, stored) => {
  expect(formatCurrencyForDatabase(text, currency)).toBe(stored);
});

test.each([
  ['50.000', 'VND', { 'vi-VN': '50000', 'en-US': '50000' }],
  ['1.200', 'EUR', { 'de-DE': '1200', 'de-AT': '1200', 'en-US': '1.200', 'fr-FR': '1200', 'nb-NO': '1200' }],
  ['-1.200', 'EUR', { 'de-DE': '-1200', 'en-US': '-1.200' }],
  ['1,200', 'EUR', { 'de-DE': '1.200', 'en-US': '1200' }],
  ['1,2000', 'EUR', { 'de-DE': '1.2000', 'en-US': '12000' }],
  ['12,34,567.5', 'INR', { 'en-IN': '1234567.5' }],
  ['28,50,', 'USD', { 'en-US': '28.50', 'en-IN': '28.50' }],
  ['28;50', 'EUR', { 'de-DE': '28.50' }],
  ['1:200', 'EUR', { 'de-DE': '1200' }],
  ['1,200,', 'USD', { 'en-US': '1200' }],
  ['28.500.', 'KWD', { 'en-US': '28.500' }],
  ['٢٥.٠٠٠', 'IQD', { 'ar-IQ': '25000' }],
  ['1.20', 'EUR', { 'de-DE': '1.20' }],
  ['0.125', 'EUR', { 'de-DE': '0.125' }],
  ['1200.505', 'EUR', { 'de-DE': '1200.505' }],
  ['1.250', 'TND', { 'ar-TN': '1.250' }],
  ['1.5', 'JPY', { 'ja-JP': '1.5' }],
  ['12 ', 'NOK', { 'nb-NO': '12', 'de-DE': '12' }],
  // While a digit of an amount is corrected, or typed twice.
  ['12.50.000', 'IDR', { 'id-ID': '1250000', 'en-US': '1250000' }],
  ['12.500.0000', 'IDR', { 'id-ID': '125000000' }],
  ['1,34,567', 'USD', { 'en-US': '134567' }],
  ['1,34.50', 'USD', { 'en-US': '134.50', 'de-DE': '134.50' }],
  ['1,50,000', 'INR', { 'en-IN': '150000', 'en-US': '150000' }],
  ['1,50,000.', 'INR', { 'en-IN': '150000.', 'en-US': '150000.', 'de-DE': '150000.' }],
  ['28.50,', 'USD', { 'en-US': '28.50.', 'de-DE': '28.50.' }],
  ['$1,234.50', 'USD', { 'en-US': '1234.50' }],
  ['-US$ 50', 'USD', { 'en-CA': '-50' }],
  ['30,00 €', 'EUR', { 'de-DE': '30.00', 'en-US': '30.00' }],
  ['1 200,50 kr', 'NOK', { 'nb-NO': '1200.50', 'da-DK': '1200.50' }],
  ['USD 45.00', 'USD', { 'en-US': '45.00' }],
  ['30k', 'NOK', { 'nb-NO': '30k' }],
  ['12€50', 'EUR', { 'fr-FR': '12€50' }],
  ['1,234,50', 'INR', { 'en-US': '1234.50' }],
  ['1500.000', 'IDR', { 'id-ID': '1500000' }],
  ['$', 'USD', { 'en-US': '$' }],
])('%j typed in %s is, by device, %j', (typed, currency, byDevice) => {
  const read = (locale: string) => toPlainAmount(typed, currency, new Intl.NumberFormat(locale));
  expect(Object.fromEntries(Object.keys(byDevice).map((locale) => [locale, read(locale)]))).toEqual(byDevice);
});

test.each(['en-US', 'en-IN', 'de-DE', 'fr-FR', 'nb-NO', 'id-ID', 'pt-BR', 'es-ES'])(
  'amounts can be typed key by key as they are written in %s',
  (locale) => {
    const device = new Intl.NumberFormat(locale);
    for (const currency of ['USD', 'EUR', 'INR', 'IDR', 'KWD', 'HUF']) {
      for (const amount of [0.5, 28.5, 1234.5, 12_500, 150_000, 1_234_567.25, 12_500_000]) {
        // Fields take out spaces as they come.
        const written = localizeCurrency(amount, currency, locale).replace(/[^\d.,]/g, '');
        const reads = Array.from(written, (_, last) => toPlainAmount(written.slice(0, last + 1), currency, device));
        expect([written, reads.some((read) => Number.isNaN(Number(read)))]).toEqual([written, false]);
        expect([written, Number(reads.at(-1))]).toEqual([written, roundMoney(amount, currency)]);
      }
    }
  },
);

test.each(['en-US', 'de-DE', 'de-AT', 'en-NL', 'fr-CH', 'fr-FR', 'ar-EG'])(
  'in %s, a digit more in a stored amount leaves its point',
  (locale) => {
    const device = new Intl.NumberFormat(locale);
    expect(toPlainAmount(`${toTypedAmount('20.50', 'EUR', device)}5`, 'EUR', device)).toBe('20.505');
    // Stored with decimals that its currency does not have.
    expect(toPlainAmount(`${toTypedAmount('500.00', 'HUF', device)}0`, 'HUF', device)).toBe('5000');
  },
);

test.each([
  ['349.5', 'USD', '349.50'],
  ['349.50', 'USD', '349.50'],
  ['349', 'USD', '349'],
  ['1.25', 'KWD', '1.250'],
  ['500.00', 'HUF', '500'],
])('a stored %s %s is edited as %s', (amount, currency, shown) => {
  expect(toTypedAmount(amount, currency, new Intl.NumberFormat('en-US'))).toBe(shown);
});

test('amounts are shown in their currency, and in some way for every currency', () => {
  expect([localizeCurrency(1234.5), localizeCurrency('3.456', 'CAD'), localizeCurrency(1234.5, 'JPY')]).toEqual([
    '$1,234.50',
    '$3.46',
    '¥1,235',
  ]);
  expect([localizeCurrency(undefined, ''), localizeCurrency('abc'), localizeCurrency(5, 'dollars')]).toEqual([
    '$0.00',
    '$0.00',
    '5.00',
  ]);
});
