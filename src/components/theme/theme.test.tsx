import type { WorkDay } from '@/domain/records/workDay';
import { colors, getWorkDayHeight } from './index';

const workDay: WorkDay = { id: '1', employeeID: 'amara', date: '2026-03-12', queryDate: '2026-03-12', duration: 0 };
const detailed = { company: { timeFormatOption: 'DETAIL' }, width: 390 };
const place = { latitude: 1, longitude: 2 };

test('the accent at an opacity is the accent', () => {
  const parts = [1, 3, 5].map((at) => Number.parseInt(colors.highlight.slice(at, at + 2), 16));
  expect(colors.highlightRGBA).toBe(parts.join(', '));
});

// Measured in the design: every block adds its own height and the gap above it.
test.each<[string, Partial<WorkDay>, object, number]>([
  ['simple format', { startTime: '2026-03-12T07:00:00Z' }, {}, 79],
  ['three lines', { startTime: '2026-03-12T07:00:00Z' }, detailed, 103],
  ['second half of a night', { overnightStartDate: '2026-03-11' }, {}, 79 + 22],
  ['location, offline', { endPosition: place, offline: true }, {}, 79 + 57 + 30],
  ['own day: notes and tasks', { employeeID: 'me' }, { activeUser: { id: 'me' }, width: 390 }, 79 + 44],
  ['a hidden job', {}, { job: { name: 'Alder Pharmacy' }, hideJob: true }, 79],
  [
    'buttons on two lines',
    { notes: 'Keys' },
    { job: { name: 'Quay Market Hall, north wing, second floor' }, width: 390 },
    79 + 84,
  ],
])('work-day row: %s', (_name, fields, properties, height) => {
  expect(getWorkDayHeight({ ...workDay, ...fields }, properties)).toBe(height);
});
