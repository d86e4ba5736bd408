import { HOUR_MS, MINUTE_MS } from '../dates/dates';
import type { WorkDay } from '../records/workDay';
import { joinOvernightShift } from './joinOvernightShift';
import { isOvernightShift, shouldSplitOvernightShift, splitOvernightShift } from './splitOvernightShift';

const MIDNIGHT = 'Wed Mar 06 2024 00:00:00 GMT-0500';
const evening = (clock: string) => `2024-03-05T${clock}:00-05:00`;
const morning = (clock: string) => `2024-03-06T${clock}:00-05:00`;

function shift(startTime: string, endTime: string, fields: Partial<WorkDay> = {}): WorkDay {
  const day = startTime.slice(0, 10);
  const duration = Date.parse(endTime) - Date.parse(startTime);
  return { id: 'whole', employeeID: 'e1', date: day, queryDate: day, duration, startTime, endTime, ...fields };
}

function split(workDay: WorkDay): [WorkDay, WorkDay] {
  const [first, second] = splitOvernightShift(workDay);
  if (!first || !second) throw new Error('not two halves');
  return [first, second];
}

const minutesOf = (halves: WorkDay[]) => halves.map(({ duration }) => duration / MINUTE_MS);

test('a shift over midnight becomes two linked work days, the same ones each time', () => {
  const whole = shift(evening('22:00'), morning('06:00'), { lunchTime: '45', jobId: 'j1' });
  const [first, second] = split(whole);
  const links = { overnightShiftId: whole.id, overnightStartTime: whole.startTime, overnightEndTime: whole.endTime };
  expect(first).toEqual({
    ...whole,
    ...links,
    id: first.id,
    endTime: MIDNIGHT,
    lunchTime: '22.5',
    duration: 5_850_000,
    overnightEndId: second.id,
    overnightEndDate: '2024-03-06',
  });
  expect(second).toEqual({
    ...whole,
    ...links,
    id: second.id,
    date: MIDNIGHT,
    queryDate: '2024-03-06',
    startTime: MIDNIGHT,
    lunchTime: '22.5',
    duration: 20_250_000,
    overnightStartId: first.id,
    overnightStartDate: '2024-03-05',
    overnightLunchTime: '22.5',
  });
  expect(split(whole)).toEqual([first, second]);
  const ids = [whole, first, second, ...split({ ...whole, id: 'other' }), ...split(first)].map(({ id }) => id);
  expect(new Set(ids).size).toBe(7);
  expect(first.id).toMatch(/^[0-9a-f]{36}$/);
});

test.each([
  [evening('22:00'), morning('00:00'), false],
  [evening('22:00'), morning('00:01'), true],
  [evening('08:00'), evening('17:00'), false],
  [evening('22:00'), '', false],
])('from %s to %s is overnight: %s', (start, end, overnight) => {
  const workDay = shift(start, end);
  expect(isOvernightShift(workDay)).toBe(overnight);
  const company = { pin: 'p', owner: 'o', name: '', splitOvernightShifts: true };
  expect(shouldSplitOvernightShift(workDay, { ...company, timeFormatOption: 'DETAIL' })).toBe(overnight);
  expect(shouldSplitOvernightShift(workDay, { ...company, timeFormatOption: 'SIMPLE' })).toBe(false);
  const half = { ...workDay, overnightEndId: 'other' };
  expect(shouldSplitOvernightShift(half, { ...company, timeFormatOption: 'DETAIL' })).toBe(false);
});

test.each([
  ['break minutes that do not fit into a half', evening('23:50'), morning('08:00'), '60', [0, 430]],
  ['the same at the other end', evening('16:00'), morning('00:10'), '60', [430, 0]],
  [
    'the night in which the clocks go forward',
    '2024-03-09T22:00:00-05:00',
    '2024-03-10T06:00:00-04:00',
    '0',
    [120, 300],
  ],
  ['a late start in that night', '2024-03-09T23:30:00-05:00', '2024-03-10T06:00:00-04:00', '0', [30, 300]],
  ['the night in which they go back', '2024-11-02T22:00:00-04:00', '2024-11-03T06:00:00-05:00', '0', [120, 420]],
  ['two midnights', evening('22:00'), '2024-03-07T00:00:00-05:00', '0', [120, 1440]],
])('%s', (_, start, end, lunchTime, minutes) => {
  expect(minutesOf(split(shift(start, end, { lunchTime })))).toEqual(minutes);
});

test('hours entered without clock times are not lost to the timer', () => {
  const timers = { timerStart: evening('22:00'), timerEnd: morning('06:00'), startTime: null, endTime: null };
  const halves = split(shift(evening('22:00'), morning('06:00'), { ...timers, duration: 5 * HOUR_MS }));
  expect(minutesOf(halves)).toEqual([120, 180]);
  expect(halves).toMatchObject([{ endTime: null }, { startTime: null }]);
});

const place = { startPosition: { latitude: 1, longitude: 1 }, startAddress: 'Gate' };
const exit = { endPosition: { latitude: 2, longitude: 2 }, endAddress: 'Yard' };
const nowhere = { startPosition: null, startAddress: null, endPosition: null, endAddress: null };
const nightShift = shift(evening('22:00'), morning('06:00'), {
  duration: 7 * HOUR_MS,
  lunchTime: '60',
  breaks: [
    { startTime: evening('23:45'), endTime: morning('00:15'), duration: 30 * MINUTE_MS, ...place, ...exit },
    { startTime: morning('03:00'), endTime: morning('03:30'), duration: 30 * MINUTE_MS, ...nowhere },
  ],
  tasks: [
    { id: 'r1', taskId: 'a', duration: 3 * HOUR_MS, startTime: evening('22:00'), endTime: morning('01:00') },
    { id: 'r2', taskId: 'b', duration: HOUR_MS, startTime: morning('01:00'), endTime: morning('02:00') },
    { id: 'r3', taskId: 'c', duration: HOUR_MS, startTime: '', endTime: '' },
  ],
  notes: [{ id: 'n1', text: 'Keys' }],
});

test('breaks and task runs are cut at midnight and count once', () => {
  const [first, second] = split(nightShift);
  expect(first.breaks).toMatchObject([{ ...place, duration: 15 * MINUTE_MS }]);
  expect(second.breaks).toMatchObject([{ ...exit, duration: 15 * MINUTE_MS }, { duration: 30 * MINUTE_MS }]);
  expect(minutesOf([first, second])).toEqual([105, 315]);
  // The database refuses undefined.
  expect(first).toStrictEqual(JSON.parse(JSON.stringify(first)));
  expect(first.tasks).toMatchObject([{ id: 'r1', duration: 2 * HOUR_MS, endTime: morning('00:00') }]);
  expect(second.tasks).toMatchObject([
    { id: 'r1', duration: HOUR_MS, startTime: morning('00:00') },
    { id: 'r2' },
    { id: 'r3', duration: HOUR_MS },
  ]);
});

test('either half opens the whole shift again, for everybody under the same id', () => {
  const [first, second] = split(nightShift);
  const added = { ...second, notes: [{ id: 'n2', text: 'Lights' }] };
  const whole = joinOvernightShift(first, added);
  expect(whole).toEqual({
    ...nightShift,
    id: whole.id,
    notes: [
      { id: 'n1', text: 'Keys' },
      { id: 'n2', text: 'Lights' },
    ],
  });
  expect(joinOvernightShift(second, first)).toEqual({ ...nightShift, id: whole.id });
  expect(whole.id).toBe(nightShift.id);

  const minutes = split(shift(evening('23:50'), morning('08:00'), { lunchTime: '60' }));
  expect(joinOvernightShift(minutes[1], minutes[0])).toMatchObject({ lunchTime: '60', duration: 430 * MINUTE_MS });
});

test.each<[string, WorkDay['notes'], WorkDay['notes'], WorkDay['notes']]>([
  [
    'the later text',
    [
      { id: 'a', text: 'Keys' },
      { id: 'b', text: 'Rain' },
    ],
    [{ id: 'a', text: 'Keys are back' }],
    [
      { id: 'a', text: 'Keys are back' },
      { id: 'b', text: 'Rain' },
    ],
  ],
  ['the list that a text became', 'Keys', [{ id: 'a', text: 'Keys' }], [{ id: 'a', text: 'Keys' }]],
  ['what only one has', 'Keys', null, 'Keys'],
])('where the notes of two old halves differ, %s stands whichever is opened', (_, earlier, later, expected) => {
  const [first, second] = split(nightShift);
  const halves = [
    { ...first, notes: earlier, updatedAt: 1 },
    { ...second, notes: later, updatedAt: 2 },
  ] as const;
  expect(joinOvernightShift(halves[0], halves[1]).notes).toEqual(expected);
  expect(joinOvernightShift(halves[1], halves[0]).notes).toEqual(expected);
});

test('a half whose twin is gone still opens the whole shift', () => {
  const [, second] = split(shift(evening('22:00'), morning('06:00'), { lunchTime: '45' }));
  expect(joinOvernightShift(second, null)).toMatchObject({
    date: '2024-03-05',
    startTime: evening('22:00'),
    endTime: morning('06:00'),
    lunchTime: '45',
    duration: 435 * MINUTE_MS,
  });
});

test.each([
  ['written in another offset', '2024-03-06T05:00:00+00:00', [3]],
  ['edited on one side of midnight', morning('00:30'), [2, 1]],
])('no time of a task that ran over midnight is lost when it was %s', (_, startTime, hours) => {
  const [first, second] = split(nightShift);
  const tasks = second.tasks?.map((run) => (run.id === 'r1' ? { ...run, startTime } : run));
  const runs = joinOvernightShift(first, { ...second, tasks }).tasks?.filter(({ taskId }) => taskId === 'a') ?? [];
  expect(runs.map(({ duration }) => duration / HOUR_MS)).toEqual(hours);
  expect(new Set(runs.map(({ id }) => id)).size).toBe(runs.length);
});
