import { vi } from 'vitest';
import { createWindowTurns } from './windowTurns';

test('a window waits until the one beside it has gone, unless it is closed before', () => {
  vi.useFakeTimers();
  const takeTurn = createWindowTurns();
  const shown: string[] = [];
  const open = (name: string) => takeTurn(() => shown.push(name));
  const closeDate = open('date');
  const closeHelp = open('help');
  open('time');
  expect(shown).toEqual(['date']);
  closeHelp();
  closeDate();
  vi.runAllTimers();
  expect(shown).toEqual(['date', 'time']);
  vi.useRealTimers();
});
