import { formatTime } from '@/domain/dates/localizedDates';
import './start';

jest.mock('expo-localization', () => ({
  ...jest.requireActual('expo-localization'),
  getCalendars: () => [{ uses24hourClock: true }],
}));

test('an English phone that is set to 24 hours shows them', () => {
  expect(formatTime('2024-03-05T17:05:00-05:00')).toBe('17:05');
});
