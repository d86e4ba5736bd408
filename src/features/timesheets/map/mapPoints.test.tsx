import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { coordsFromWorkDay } from './mapPoints';

test('points follow the day, and an event without a position has none', () => {
  const place = { latitude: 1, longitude: 2 };
  const points = coordsFromWorkDay({
    ...buildDefaultWorkDay('c', 'zoe', '2024-03-05', 'zoe'),
    endPosition: place,
    endLocation: 'Yard',
    breaks: [
      { startTime: '', startPosition: place, startAddress: 'Cafe' },
      { startTime: '', endPosition: place },
    ],
  });
  expect(points.map(({ title, address }) => [title, address])).toEqual([
    ['1st Break Start', 'Cafe'],
    ['2nd Break End', undefined],
    ['Clock Out', 'Yard'],
  ]);
});
