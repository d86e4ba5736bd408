import { vi } from 'vitest';
import { dropArrival, showArrival, showOwn } from './arrivals';

const listeners = { a: {}, b: {}, c: {} };
let shown: string[] = [];
let start = 0;

beforeAll(() => void vi.useFakeTimers());
afterAll(() => void vi.useRealTimers());
beforeEach(() => {
  vi.advanceTimersByTime(10_000);
  shown = [];
  start = performance.now();
});

const show = (listener: keyof typeof listeners, value: number, isAwaited?: boolean) =>
  showArrival(listeners[listener], () => shown.push(`${performance.now() - start} ${listener}${value}`), isAwaited);

/** More than show at once. */
const keepBusy = () => [1, 2, 3, 4, 5, 6].forEach((value) => show('c', value));

test.each([
  ['changes with some rest between them show at once', 8, 300, [0, 300, 600, 900, 1200, 1500, 1800, 2100]],
  ['so do the first of many', 7, 0, [0, 0, 0, 0, 0, 0, 250]],
  ['later ones show a few times a second', 40, 30, [0, 30, 60, 90, 120, 150, 250, 500, 750, 1000, 1250]],
])('%s', (_, count, pause, times) => {
  for (let value = 1; value <= count; value++) {
    show('a', value);
    if (value < count) vi.advanceTimersByTime(pause);
  }
  vi.advanceTimersByTime(1000);
  expect(shown.map((one) => Number(one.split(' ')[0]))).toEqual(times);
  expect(shown.at(-1)).toMatch(new RegExp(` a${count}$`));
});

test.each<[string, () => void, string[]]>([
  ['the newest of each listener shows, in the order in which it came', () => {}, ['250 b1', '250 a2']],
  [
    'a write of one’s own shows at once, after what waited',
    () => showOwn(() => show('c', 7)),
    ['0 b1', '0 a2', '0 c7'],
  ],
  ['an awaited answer shows at once, after what waited', () => show('c', 7, true), ['0 b1', '0 a2', '0 c7']],
  ['nothing shows of a listener that has ended', () => dropArrival(listeners.b), ['250 a2']],
  ['one that fails leaves the others', failOnce, ['500 a3']],
])('of what waits, %s', (_, act, expected) => {
  keepBusy();
  shown = [];
  show('a', 1);
  show('b', 1);
  show('a', 2);
  act();
  vi.advanceTimersByTime(1000);
  expect(shown).toEqual(expected);
});

function failOnce(): void {
  showArrival(listeners.b, () => {
    throw new Error('broken');
  });
  show('a', 3);
  expect(() => vi.advanceTimersByTime(250)).toThrow('broken');
}
