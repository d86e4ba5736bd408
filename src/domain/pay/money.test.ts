import { formatCurrencyForDatabase, localizeCurrency } from './money';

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
