/*
 * Drives useRangeWork through changing ranges while the test decides when each read ends. Every
 * range is a single day, so it makes one read, kept in `reads` under that day.
 */
import { act, renderHook } from '@testing-library/react';
import { vi } from 'vitest';
import { useRangeWork } from './useRangeWork';

// The order of the answers is what is tested, so the test gives them.
const reads = vi.hoisted(
  () => new Map<string, { resolve: (workDays: object) => void; reject: (error: Error) => void }>(),
);
vi.mock('@/features/scheduling', () => ({ fetchHolidays: async () => ({}) }));
vi.mock('@/features/workdays', () => ({
  fetchWorkDays: (_pin: string, day: string) => new Promise((resolve, reject) => reads.set(day, { resolve, reject })),
}));

test('a range never has the work of another one, whether its read is under way, overtaken or failed', async () => {
  const [first, second, third] = ['2024-03-01', '2024-03-02', '2024-03-03'];
  const { result, rerender } = renderHook((day) => useRangeWork('pin', { start: day, end: day }), {
    initialProps: first,
  });
  const answer = (day: string) => act(async () => reads.get(day)?.resolve({ [day]: { id: day } }));
  const shown = () => result.current.work?.workDays.map(({ id }) => id);

  rerender(second);
  await answer(second);
  // The overtaken read ends last and must not replace the newer work.
  await answer(first);
  expect(shown()).toEqual([second]);

  rerender(third);
  // A read under way shows neither old work nor a failure.
  expect([shown(), result.current.failed]).toEqual([undefined, false]);
  await act(async () => reads.get(third)?.reject(new Error('timeout')));
  expect([shown(), result.current.failed]).toEqual([undefined, true]);

  // The retry starts a new read, which replaces the rejected one in `reads`; the next answer
  // therefore reaches the second attempt.
  act(() => result.current.retry());
  await answer(third);
  expect([shown(), result.current.failed]).toEqual([[third], false]);
});
