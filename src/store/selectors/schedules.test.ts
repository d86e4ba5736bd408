import { Map } from 'immutable';
import type { Schedule } from '@/domain/records/schedule';
import { getSchedules, getScheduleSummary } from './schedules';
import { idsOf, initial, seenBy } from './seenBy';

const day = '2024-03-05';
const schedule = (id: string, start: string, end: string | null, change: Partial<Schedule> = {}): Schedule => ({
  id,
  startDate: day,
  endDate: day,
  weekDays: [2],
  repeating: false,
  startTime: `${day}T${start}:00-05:00`,
  endTime: end && `${day}T${end}:00-05:00`,
  startHourMin: Number(start.slice(0, 2)),
  jobId: 'roof',
  address: '',
  employeeIds: ['ann'],
  ...change,
});
const schedules = [
  schedule('night', '22:00', '06:00'),
  schedule('evening', '18:00', '00:00', { jobId: 'wall', employeeIds: ['olga'] }),
  schedule('morning', '09:30', null, { changes: { [day]: { employeeIds: ['zoe', 'ann'] } } }),
];
const planned = (selectedRoleId: string | null = null) =>
  seenBy(
    'ann',
    { roleId: 'boss' },
    {
      roles: { ...initial.roles, selectedRoleId },
      scheduling: {
        ...initial.scheduling,
        ids: Map({ [day]: ['gone', ...idsOf(schedules)] }),
        cache: Map(schedules.map((entry) => [entry.id, entry])),
      },
    },
  );

test.each([
  ['everybody', null, {}, ['morning', 'evening', 'night']],
  ['a role', 'boss', {}, ['evening']],
  ['a user, whatever the role', 'boss', { userId: 'zoe' }, ['morning']],
  ['a job', null, { jobId: 'wall' }, ['evening']],
  ['a job and a role', 'boss', { jobId: 'roof' }, []],
  ['a job rather than a user', null, { jobId: 'wall', userId: 'ann' }, ['evening']],
])('the schedules of a day for %s', (_, roleId, props, shown) => {
  expect(idsOf(getSchedules(planned(roleId), { currentDate: day, ...props }))).toEqual(shown);
});

test('the summary ends blocks at midnight', () => {
  const { summary, timeline } = getScheduleSummary(planned(), { currentDate: day });
  const spans = Object.entries(summary).map(([id, blocks]) => [id, blocks.map(({ start, end }) => [start, end])]);
  expect(Object.fromEntries(spans)).toEqual({
    zoe: [[9.5, 10.5]],
    ann: [
      [9.5, 10.5],
      [22, 24],
    ],
    olga: [[18, 24]],
  });
  expect(timeline).toEqual([9, 18, 22]);
});
