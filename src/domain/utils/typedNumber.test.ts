import { toPlainHours, toPlainMinutes, toPlainNumber } from './typedNumber';

test.each([
  ['1,200', '1.200'],
  ['9,975', '9.975'],
  ['1,234,567.5', '1234567.5'],
  ['20.50.', '20.50.'],
  ['20.50,', '20.50.'],
  ['1.200,50', '1200.50'],
  ['1.200.000', '1200000'],
  ['1,20', '1.20'],
  ['0,1255', '0.1255'],
  ['1 234 567,50', '1234567.50'],
  ['1 1/2', '1 1/2'],
  ['1’200.50', '1200.50'],
  ['−50,5', '-50.5'],
  ['١٢٫٥', '12.5'],
  ['٢٥٬٠٠٠٫٥', '25000.5'],
])('%j reads %j', (typed, plain) => {
  expect(toPlainNumber(typed)).toBe(plain);
});

test.each([
  ['1:30', '90', '1.5'],
  ['1h05', '65', '1.0833'],
  ['1:', '60', '1'],
  ['1:75', '1:75', '1:75'],
  ['30', '30', '30'],
])('%j is %j as minutes and %j as hours', (typed, minutes, hours) => {
  expect([toPlainMinutes(typed), toPlainHours(typed)]).toEqual([minutes, hours]);
});
