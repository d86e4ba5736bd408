import { EditModes } from '@/domain/constants';
import type { Schedule } from '@/domain/records/schedule';
import { planScheduleEdit, schedulePaths } from './scheduleEdit';

const [MON, WED] = [1, 3] as const;
const { single, master } = EditModes;
const march = (day: number) => `2024-03-${String(day).padStart(2, '0')}`;

/** Mondays and Wednesdays from the 4th to the 20th. */
const series: Schedule = {
  id: 's',
  startDate: march(4),
  endDate: march(20),
  weekDays: [MON, WED],
  repeating: true,
  startTime: 'Tue Mar 05 2024 08:00:00 GMT-0500',
  startHourMin: 8,
  jobId: '',
  address: '',
  employeeIds: ['eve'],
  instructions: [
    { id: 'a', text: 'Sweep' },
    { id: 'b', text: 'Lock' },
  ],
  instructionsCompletedAt: 5,
};
const overridden: Schedule = { ...series, changes: { [march(6)]: { address: 'Main St' } }, deletedDates: [march(11)] };
const midweek: Schedule = { ...series, startDate: march(6) };
const oneDay: Schedule = { ...series, endDate: march(4), weekDays: [MON], repeating: false };
const onDay = (day: number, weekDay: number) => ({
  startDate: march(day),
  endDate: march(day),
  weekDays: [weekDay],
  repeating: false,
});
const late = { startHourMin: 9 };
/** What others did while the editor was open. */
const meanwhile: Partial<Schedule> = {
  employeeIds: ['eve', 'bob'],
  updatedAt: 7,
  instructions: [
    { id: 'a', text: 'Sweep', isMarked: true, completedBy: 'eve', replies: 2 },
    { id: 'b', text: 'Lock' },
  ],
};
const roof = { jobId: 'roof', address: 'Main St' };
const wall = { jobId: 'wall', address: 'Hill Rd' };
const split = { splitFrom: 's', lastCompletedInstruction: null, instructionsCompletedAt: null, basedOn: null };

type Edit = [stored: Schedule, opened: Schedule, edited: Schedule | null, day: number, mode: EditModes];

test.each<[string, Edit, paths: Record<string, unknown>]>([
  [
    'a one-day schedule moves under its id, onto a day that was once taken out of it',
    [
      { ...oneDay, deletedDates: [march(6)] },
      oneDay,
      { ...oneDay, ...onDay(6, WED), deletedDates: [march(6)] },
      4,
      single,
    ],
    { 's/startDate': march(6), 's/endDate': march(6), 's/weekDays': [WED], 's/deletedDates': null },
  ],
  [
    'the overrides of its only day become its own',
    [
      { ...oneDay, changes: { [march(4)]: { startHourMin: 7, address: 'Main St' } } },
      { ...oneDay, startHourMin: 7, address: 'Main St' },
      { ...oneDay, ...late, address: 'Main St' },
      4,
      single,
    ],
    { 's/startHourMin': 9, 's/address': 'Main St', 's/changes': null },
  ],
  [
    'one day of a series becomes a schedule of its own, as it shows there',
    [overridden, overridden, { ...overridden, ...late, ...onDay(6, WED), id: 'new', address: 'Main St' }, 6, single],
    {
      's/deletedDates': [march(11), march(6)],
      new: {
        ...series,
        ...late,
        ...onDay(6, WED),
        ...split,
        id: 'new',
        address: 'Main St',
        changes: null,
        deletedDates: null,
      },
    },
  ],
  [
    'the last day of a series takes the series with it',
    [oneDay, oneDay, { ...oneDay, ...late, id: 'new' }, 4, single],
    { s: null, new: { ...oneDay, ...late, ...split, id: 'new', changes: null, deletedDates: null } },
  ],
  [
    'a day is taken out at the end',
    [series, series, null, 20, single],
    { 's/endDate': march(18), 's/deletedDates': [march(20)] },
  ],
  ['the last day is taken out', [oneDay, oneDay, null, 4, single], { s: null }],
  ['the series is deleted', [series, series, null, 4, master], { s: null }],
  [
    'the whole series changes in its place, beside what others changed',
    [
      { ...overridden, ...meanwhile },
      overridden,
      { ...overridden, ...late, id: 'new', employeeIds: ['cy'], instructions: [{ id: 'a', text: 'Sweep twice' }] },
      4,
      master,
    ],
    {
      's/startHourMin': 9,
      's/basedOn': 7,
      's/employeeIds': ['cy', 'bob'],
      's/instructions': [{ id: 'a', text: 'Sweep twice', isMarked: true, completedBy: 'eve', replies: 2 }],
    },
  ],
  [
    'a picked job brings along what it shows, also where that is as before',
    [{ ...oneDay, ...roof, showJobNotes: true }, oneDay, { ...oneDay, jobId: 'shed' }, 4, single],
    { 's/jobId': 'shed', 's/address': '', 's/showJobNotes': null },
  ],
  [
    'an address that somebody typed stays where another takes the job off',
    [{ ...oneDay, ...roof, address: 'Gate 2' }, { ...oneDay, ...roof }, { ...oneDay, ...roof, jobId: '' }, 4, single],
    { 's/jobId': '' },
  ],
  [
    'from a later day on the series goes on as another one',
    [overridden, overridden, { ...overridden, ...late, id: 'new' }, 9, master],
    {
      's/endDate': march(6),
      new: { ...overridden, ...late, ...split, id: 'new', startDate: march(13) },
    },
  ],
  [
    'from a later day on the series stands for that week alone',
    [series, series, { ...series, endDate: march(6), repeating: false, id: 'new' }, 11, master],
    {
      's/endDate': march(6),
      new: { ...series, ...split, id: 'new', startDate: march(11), endDate: march(13), repeating: false },
    },
  ],
  [
    'from its start in the middle of a week on the series stands for the rest of that week',
    [midweek, midweek, { ...midweek, startDate: march(4), endDate: march(6), repeating: false }, 6, master],
    { 's/endDate': march(6), 's/weekDays': [WED], 's/repeating': false },
  ],
  [
    'the whole series begins earlier',
    [midweek, midweek, { ...midweek, startDate: march(4) }, 6, master],
    { 's/startDate': march(4) },
  ],
  [
    'from a later day on, with the days that somebody else has given it meanwhile',
    [{ ...series, endDate: march(27), weekDays: [MON] }, series, { ...series, ...late, id: 'new' }, 11, master],
    {
      's/endDate': march(4),
      new: { ...series, ...late, ...split, id: 'new', startDate: march(11), endDate: march(25), weekDays: [MON] },
    },
  ],
  [
    'from a later day on, with a start that was moved past it',
    [series, series, { ...series, startDate: march(18), id: 'new' }, 11, master],
    { 's/endDate': march(6), new: { ...series, ...split, id: 'new', startDate: march(18) } },
  ],
  [
    'the same again, after an answer that never came',
    [{ ...series, endDate: march(6) }, series, { ...series, ...late, id: 'new' }, 11, master],
    { new: { ...series, ...late, ...split, id: 'new', startDate: march(11) } },
  ],
  [
    'no day is left before',
    [{ ...series, deletedDates: [march(4), march(6)] }, series, { ...series, ...late, id: 'new' }, 11, master],
    {
      s: null,
      new: { ...series, ...late, ...split, id: 'new', startDate: march(11), deletedDates: [march(4), march(6)] },
    },
  ],
])('%s', (_, [stored, opened, edited, day, mode], paths) => {
  const changes = planScheduleEdit({ stored, opened, edited, day: march(day), mode });
  const expected = Object.entries(paths).map(([path, value]) => [`Schedules/pin/${path}`, value]);
  expect(schedulePaths('pin', changes)).toEqual(Object.fromEntries(expected));
});

test.each<[string, others: Partial<Schedule>, own: Partial<Schedule>]>([
  ['take off one person each, which leaves nobody', { employeeIds: ['eve'] }, { employeeIds: ['bob'] }],
  ['pick another job, and type an address for the one before', wall, { address: 'Gate 2' }],
  ['pick another job, and take off the one before', wall, { jobId: '', address: '' }],
  ['move it to the afternoon, and end it at noon', { startHourMin: 13, endHourMin: 18 }, { endHourMin: 12 }],
])('two editors %s: the second one has to look again', (_, others, own) => {
  const opened = { ...series, ...roof, employeeIds: ['eve', 'bob'] };
  const edit = { stored: { ...opened, ...others }, opened, edited: { ...opened, ...own } };
  expect(() => planScheduleEdit({ ...edit, day: march(4), mode: master })).toThrow('schedule-changed');
});

test.each<[string, others: Partial<Schedule>, own: Partial<Schedule>, expected: Partial<Schedule>]>([
  [
    'address after somebody has moved it',
    { ...late, endHourMin: 17 },
    { address: 'Gate 2' },
    { ...late, endHourMin: 17 },
  ],
  ['times after somebody has typed an address', { address: 'Gate 2' }, late, { address: 'Gate 2', ...late }],
])('a shift whose end is stored only as a text gets other %s', (_, others, own, expected) => {
  const opened: Schedule = { ...oneDay, endTime: 'Tue Mar 05 2024 16:00:00 GMT-0500' };
  const fromForm = { ...opened, endHourMin: 16 };
  const edit = { stored: { ...fromForm, ...others }, opened, edited: { ...fromForm, ...own } };
  const [change] = planScheduleEdit({ ...edit, day: march(4), mode: single });
  expect(change?.after).toMatchObject({ ...own, ...expected });
});
