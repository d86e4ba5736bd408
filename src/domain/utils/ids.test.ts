import { generateSixDigitPin, generateUid } from './ids';

test('ids are random hexadecimal groups, pins six digits', () => {
  expect(generateUid()).toMatch(/^[\da-f]{36}$/);
  expect(generateUid(4)).toMatch(/^[\da-f]{16}$/);
  expect(new Set(Array.from({ length: 1000 }, () => generateUid(4))).size).toBe(1000);
  // Enough draws for groups and pins that begin with a zero.
  expect(Array.from({ length: 100 }, generateSixDigitPin).every((pin) => /^\d{6}$/.test(pin))).toBe(true);
  expect(generateUid(1000)).toHaveLength(4000);
});
