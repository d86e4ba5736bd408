import { HOUR_MS } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { beginAtWork, countOnce, findRests, isLeftAfter } from './countOnce';
import { findOverruling } from './overruled';

const clockedIn = (time: string, fields?: Partial<WorkDay>): WorkDay => {
  const queryDate = time.slice(0, 10);
  const times = { startTime: time, startDate: time, timerStart: time };
  return { id: time, employeeID: 'eve', date: queryDate, queryDate, duration: 0, ...times, ...fields };
};

test('a clock and a break that were forgotten for days leave the hours before the break', () => {
  const forgotten = clockedIn('2024-03-05T07:00:00Z', { lunchStartDate: '2024-03-05T12:00:00Z' });
  const next = clockedIn('2024-03-08T07:00:00Z');
  const expected = [expect.objectContaining({ duration: 5 * HOUR_MS }), next];
  expect(countOnce({ edited: next }, { shift: forgotten, records: [forgotten] })).toEqual(expected);
  expect(countOnce({ edited: forgotten }, { shift: next, records: [next] })).toEqual(expected);
});

test.each([
  ['after a night', '2024-03-04T22:00:00Z', { startDate: null, endTime: '2024-03-05T06:51:00Z' }, '06:52'],
  ['after a forgotten clock', '2024-03-04T08:00:00Z', { startDate: null, endTime: '2024-03-05T06:51:00Z' }, '07:00'],
  ['beside a forgotten clock', '2024-03-04T08:00:00Z', {}, '06:52'],
  ['days after a clock that still runs', '2024-03-01T08:00:00Z', {}, '07:00'],
])('who clocks in %s shortly before the earliest start begins when she should', (_, start, end, expected) => {
  const company = { pin: 'pin', owner: 'boss', name: 'Acme', minimumStartTime: { hours: 7, minutes: 0 } };
  const editHistory = [{ employeeId: 'eve', timestamp: Date.parse('2024-03-05T06:52:10Z'), deviceInfo: null }];
  const clock = clockedIn('2024-03-05T07:00:00Z', { editHistory });
  expect(beginAtWork(company, clock, [clockedIn(start, end)]).startTime?.slice(11, 16)).toBe(expected);
});

test('a clock goes on from the minute in which hours without times were typed', () => {
  const clock = clockedIn('2024-03-05T07:00:00Z', {
    startTime: null,
    startDate: null,
    timerEnd: '2024-03-05T16:00:00Z',
  });
  const typed = { ...clock, id: 'typed', timerStart: null, timerEnd: null, duration: 5 * HOUR_MS };
  const updatedAt = Date.parse('2024-03-05T12:30:10Z');
  expect(findRests({ edited: { ...clock, duration: 9 * HOUR_MS } }, { ...typed, updatedAt })).toMatchObject([
    { timerStart: '2024-03-05T12:30:00+00:00', duration: 3.5 * HOUR_MS },
  ]);
});

test('a finished day that is clocked into again within the last half minute that rounds back goes on', () => {
  const pressedAt = (time: string) => [
    { employeeId: 'eve', timestamp: Date.parse(`2024-03-05T${time}Z`), deviceInfo: null },
  ];
  const noon = '2024-03-05T12:00:00Z';
  const left = clockedIn('2024-03-05T11:00:00Z', {
    startDate: null,
    timerEnd: noon,
    editHistory: pressedAt('12:06:50'),
  });
  const again = clockedIn(noon, { startTime: null, duration: 4 * HOUR_MS, editHistory: pressedAt('12:07:40') });
  expect(isLeftAfter(again, left)).toBe(false);
});

test('entered hours as long as a late clock say so to whoever clocked for another job', () => {
  const clock = clockedIn('2024-03-05T13:00:00Z', { startDate: null, startTime: null, duration: 2 * HOUR_MS });
  const pressed = {
    ...clock,
    editHistory: [{ employeeId: 'eve', timestamp: 1, deviceInfo: null }],
  };
  const typed = { ...clock, timerStart: null, jobId: 'north' };
  const tells = (jobId?: string) => Boolean(findOverruling({ edited: { ...pressed, jobId } }, [typed]));
  expect([undefined, 'north', 'south'].map(tells)).toEqual([false, false, true]);
});
