import { AsyncLocalStorage } from 'node:async_hooks';
import { DAY_MS, MINUTE_MS } from '@/domain/dates/dates';

// Days pass in moments, and every device has a clock of its own. To be imported before the app.

/** So many minutes the clock of the running device is ahead. */
export const clocks = new AsyncLocalStorage<{ ahead: number }>();

const RealDate = Date;
let time = RealDate.UTC(2030, 0, 1);
let since = performance.now();

const now = () => {
  const passed = Math.min(MINUTE_MS - 1, Math.floor(performance.now() - since));
  return time + passed + (clocks.getStore()?.ahead ?? 0) * MINUTE_MS;
};

globalThis.Date = class extends RealDate {
  constructor(...given: []) {
    if (given.length > 0) super(...given);
    else super(now());
  }
  static override now = now;
} as DateConstructor;

export const currentTime = () => time;

export function wait(minutes: number): void {
  time += minutes * MINUTE_MS;
  since = performance.now();
}

/** Goes on to a midnight that is at least a day away, and answers with it. */
export function startAfresh(): number {
  time = Math.ceil(time / DAY_MS + 1) * DAY_MS;
  since = performance.now();
  return time;
}
