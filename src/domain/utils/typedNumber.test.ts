import { toPlainNumber } from './typedNumber';

test.each([
  ['1,200', '1200', '1.200'],
  ['1,234,567.5', '1234567.5', '1234567.5'],
  ['12,34,567', '1234567', '12.34,567'],
  ['1.200,50', '1200.50', '1200.50'],
  ['1.200.000', '1200000', '1200000'],
  ['1,20', '1.20', '1.20'],
  ['0,1255', '0.1255', '0.1255'],
  ['1 234 567,50', '1234567.50', '1234567.50'],
  ['1 1/2', '1 1/2', '1 1/2'],
  ['1’200.50', '1200.50', '1200.50'],
  ['−50,5', '-50.5', '-50.5'],
  ['١٢٫٥', '12.5', '12.5'],
  ['٢٥٬٠٠٠٫٥', '25000.5', '25000.5'],
])('%j reads %j where thousands have a comma, else %j', (typed, withComma, elsewhere) => {
  const read = (locale: string) => toPlainNumber(typed, new Intl.NumberFormat(locale));
  expect([read('en-US'), read('de-DE'), read('fr-FR')]).toEqual([withComma, elsewhere, elsewhere]);
});
