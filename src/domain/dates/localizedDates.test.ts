import { onTestFinished, vi } from 'vitest';
import { dayjs, toDay } from './dates';
import { changeMomentLocale, formatTime, localizedMoment } from './localizedDates';

test('shown dates follow the chosen language, all others stay English', async () => {
  await changeMomentLocale('de');
  expect(localizedMoment('2024-03-13').format('D. MMMM')).toBe('13. März');
  expect(localizedMoment('13/03/2024', 'DD/MM/YYYY').format('dddd')).toBe('Mittwoch');
  expect(dayjs('2024-03-13').format('D MMMM')).toBe('13 March');
  await changeMomentLocale('ar');
  expect(localizedMoment('2024-03-13T12:30:00-05:00').format('a')).toBe('م');
  await changeMomentLocale('es');
  expect(localizedMoment('2024-03-13').format('ll')).toBe('13 mar 2024');
  await changeMomentLocale('xx');
  expect(localizedMoment('2024-03-13').format('D MMMM')).toBe('13 March');
});

test('a time keeps the clock of its place, also near a change of the own clocks', () => {
  vi.stubEnv('TZ', 'America/New_York');
  onTestFinished(() => void vi.unstubAllEnvs());
  expect(localizedMoment('2026-03-08T07:00:00+01:00').format('H:mm')).toBe('7:00');
  const texts = ['2024-03-05T23:30:00-05:00', '2024-03-05T23:30:00+09:00', 'Tue Mar 05 2024 23:30:00 GMT-0800'];
  for (const text of texts) {
    expect(localizedMoment(text).format('MMM D H:mm')).toBe('Mar 5 23:30');
  }
  const utc = '2024-03-05T23:30:00.000Z';
  expect(localizedMoment(utc).format('D H:mm')).toBe(dayjs(Date.parse(utc)).format('D H:mm'));
  expect(localizedMoment('2024-02-31').isValid()).toBe(false);
});

test.each([
  ['de-DE', '17:05', '9:05'],
  ['en-US', '5:05pm', '9:05am'],
])('times are written as in %s, decided once', async (locale, afternoon, morning) => {
  vi.resetModules();
  const fresh = await import('./localizedDates');
  const decided = fresh.is24Hour(locale);
  expect(fresh.is24Hour(decided ? 'en-US' : 'de-DE')).toBe(decided);
  expect(fresh.formatTime('2024-03-05T17:05:00-05:00')).toBe(afternoon);
  expect(fresh.formatTime('Tue Mar 05 2024 09:05:00 GMT+0900')).toBe(morning);
  expect(fresh.formatTime(null)).toBe('');
});

test.each([
  ['ar-EG', '١٣ مارس ٩:٠٥', '٩:٠٥am', 'منذ ٥ دقائق'],
  ['ar-MA', '13 مارس 9:05', '9:05am', 'منذ 5 دقائق'],
])('Arabic dates have the digits of the numbers beside them on a device in %s', async (device, date, clock, age) => {
  await changeMomentLocale('ar', device);
  const time = localizedMoment('2024-03-13T09:05:00-05:00');
  expect(time.format('D MMMM H:mm')).toBe(date);
  expect(formatTime('2024-03-13T09:05:00-05:00', 'h:mma')).toBe(clock);
  expect(localizedMoment(Date.now() - 300_000).fromNow()).toBe(age);
  expect(time.locale('en').format('HH:mm')).toBe('09:05');
  expect(toDay(time)).toBe('2024-03-13');
});
