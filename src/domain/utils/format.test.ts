import { vi } from 'vitest';
import {
  capitalize,
  formatHours,
  formatTextPayPeriod,
  getChatMembersName,
  getCompanyInviteLinkExpiryText,
  millisecondsToNextMinute,
  numberWithSuffix,
  padStartingZeros,
  padZeros,
  roundMsToNearestMinute,
} from './format';

afterEach(() => vi.useRealTimers());

const t = (key: string) => (key === 'common:hour_single_letter' ? 'h' : 'm');

test.each([
  [undefined, '0m', '0.00', '0:00'],
  [-5000, '0m', '0.00', '0:00'],
  [59_999, '0m', '0.02', '0:00'],
  [300_000, '5m', '0.08', '0:05'],
  [3_600_000, '1h', '1.00', '1:00'],
  [3_900_000, '1h 5m', '1.08', '1:05'],
  [3_600_000_000, '1,000h', '1000.00', '1000:00'],
])('%s ms read %s, %s or %s', (duration, onScreen, decimal, clock) => {
  expect([formatHours(duration, t), formatHours(duration, 'hours'), formatHours(duration, 'hoursMinutes')]).toEqual([
    onScreen,
    decimal,
    clock,
  ]);
});

test('minutes are cut, and a whole minute waits for the next one', () => {
  expect(roundMsToNearestMinute(119_999)).toBe(60_000);
  expect([120_000, 120_001].map(millisecondsToNextMinute)).toEqual([60_000, 59_999]);
});

test('numbers are padded and numbered', () => {
  expect(['7', '07', '', '123'].map(padZeros)).toEqual(['07', '07', '00', '00']);
  expect([12, 12345].map((number) => padStartingZeros(number, 4))).toEqual(['0012', '12345']);
  expect([1, 2, 3, 4, 10, 11, 12, 13, 20, 21, 22, 23, 30, 111].map(numberWithSuffix).join(' ')).toBe(
    '1st 2nd 3rd 4th 10th 11th 12th 13th 20th 21st 22nd 23rd 30th 111th',
  );
});

test('capitalize raises every word, or only the start', () => {
  expect([capitalize('hELLO wORLD'), capitalize('hELLO wORLD', 'start')]).toEqual(['Hello World', 'HELLO wORLD']);
});

test('a range shows its years unless all of it is this year', () => {
  vi.useFakeTimers({ now: new Date(2024, 0, 1, 0, 30) });
  const range = { start: '2024-01-05', end: '2024-01-18' };
  expect(formatTextPayPeriod(range)).toBe('Jan 5 - Jan 18');
  expect(formatTextPayPeriod(range, true)).toBe('Jan 5 - Jan 18 2024');
  expect(formatTextPayPeriod({ start: '2023-12-25', end: '2024-01-07' })).toBe('Dec 25 2023 - Jan 7 2024');
  expect(formatTextPayPeriod({ start: '', end: '' })).toBe('');
});

test('a group chat is named by its other members', () => {
  const users = { ann: { name: 'Ann' }, max: { name: 'Maximilian Featherstone' } };
  const name = (ids?: string[]) => getChatMembersName(ids, users, { id: 'me' });
  expect([name(), name(['me']), name(['ann', 'me', 'gone'])]).toEqual(['', '', 'Ann, User']);
  expect(name(['ann', 'max'])).toBe('Ann, Maximilian Featherst ...');
});

test.each([
  [-5, '0 seconds'],
  [61, '61 seconds'],
  [44 * 3600 + 59, '44 hours'],
  [2 * 86_400, '2 days'],
])('a link that expires in %s s has %s left', (seconds, text) => {
  vi.useFakeTimers({ now: 1_700_000_000_000 });
  const expiry = Date.now() + seconds * 1000;
  expect(getCompanyInviteLinkExpiryText({ expiry })).toBe(text);
  expect(getCompanyInviteLinkExpiryText({ expiry: new Date(expiry).toISOString() })).toBe(text);
});
