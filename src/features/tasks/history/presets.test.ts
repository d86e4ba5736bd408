import { HOUR_MS, MINUTE_MS } from '@/domain/dates/dates';
import { cutSpan, findFreeTime, splitEntry, type WorkDayTimes } from './freeTime';
import { makePresets } from './presets';

const at = (clock: string) => `2026-03-12T${clock}:00-05:00`;
const span = (start: string, end: string) => ({ startTime: at(start), endTime: at(end) });
const day = { duration: 8 * HOUR_MS };
const shift = { ...day, ...span('09:00', '17:00') };
const run = (hours: number, times = { startTime: '', endTime: '' }) => ({
  id: 'run',
  taskId: 'paint',
  duration: hours * HOUR_MS,
  ...times,
});
const lunch = span('12:00', '12:30');

test.each<[string, WorkDayTimes, string[]]>([
  ['a whole shift', shift, ['All Day 480 09:00', 'Start of shift 240 09:00', 'End of shift 240 13:00']],
  [
    'a break',
    { ...shift, breaks: [lunch] },
    ['All Day 450 09:00 12:30', 'Before break 180 09:00', 'After break 270 12:30'],
  ],
  [
    'two breaks, stored out of order',
    { ...shift, breaks: [span('15:00', '15:10'), lunch] },
    ['All Day 440 09:00 12:30 15:10', 'Start of shift 180 09:00', 'Mid shift 150 12:30', 'End of shift 110 15:10'],
  ],
  [
    'an assumed lunch',
    { ...shift, lunchTime: '30' },
    ['All Day 450 09:00 13:30', 'Before break 240 09:00', 'After break 210 13:30'],
  ],
  [
    'an entry, and no lunch beside a list of breaks',
    { ...shift, lunchTime: '30', breaks: [], tasks: [run(0.5, lunch)] },
    ['Remaining Time 450 09:00 12:30', 'Time Range #1 180 09:00', 'Time Range #2 270 12:30'],
  ],
  ['one span left', { ...shift, tasks: [run(1, span('09:00', '10:00'))] }, ['Remaining Time 420 10:00']],
  ['a full shift', { ...shift, tasks: [run(8, span('09:00', '17:00'))] }, []],
  ['a duration', day, ['All day 480', 'Half of shift 240']],
  ['a duration and an entry', { ...day, tasks: [run(2)] }, ['Remaining time 360']],
  ['a day shortened below its entries', { ...day, tasks: [run(9)] }, []],
])('the presets of %s', (_, workDay, expected) => {
  const presets = makePresets(findFreeTime(workDay), workDay.duration).map(({ title, duration, times }) =>
    [title, duration / MINUTE_MS, ...times.map(({ start }) => start.slice(16, 21))].join(' '),
  );
  expect(presets).toEqual(expected);
});

test('a redone entry frees its own time, is cut by the break, and its first piece keeps the id', () => {
  const redone = run(1, span('11:00', '12:00'));
  const { blocked } = findFreeTime({ ...shift, breaks: [lunch], tasks: [redone] }, 'run');
  const [first, second] = splitEntry(redone, cutSpan({ start: at('11:00'), end: at('14:00') }, blocked));
  expect(first).toEqual({
    ...redone,
    startTime: 'Thu Mar 12 2026 11:00:00 GMT-0500',
    endTime: 'Thu Mar 12 2026 12:00:00 GMT-0500',
  });
  expect(second).toMatchObject({ taskId: 'paint', duration: 1.5 * HOUR_MS, id: expect.not.stringMatching(/^run$/) });
  expect(cutSpan({ start: at('14:00'), end: at('13:00') }, blocked)).toEqual([]);
});
