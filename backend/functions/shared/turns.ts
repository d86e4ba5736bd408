import { toPortions } from '@/domain/utils/collections';
import { createQueue } from '@/domain/utils/queue';

const MOST_RUNS = 5;

/**
 * What a correction works from may change meanwhile, so it runs again until it finds nothing left to do. It tells
 * whether something was wrong.
 */
export async function settle(correct: () => Promise<boolean>): Promise<void> {
  for (let run = 0; run < MOST_RUNS; run++) if (!(await correct())) return;
}

/** Runs of one key come one after another; what arrives while one waits for its turn goes with it. */
export function inTurns<Item>(
  keyOf: (item: Item) => string,
  run: (items: readonly [Item, ...Item[]]) => Promise<void>,
): (item: Item) => Promise<void> {
  const queue = createQueue();
  const waiting = new Map<string, { items: [Item, ...Item[]]; done: Promise<void> }>();
  return (item) => {
    const key = keyOf(item);
    const open = waiting.get(key);
    if (open) {
      open.items.push(item);
      return open.done;
    }
    const items: [Item, ...Item[]] = [item];
    const done = queue(key, () => {
      waiting.delete(key);
      return run(items);
    });
    waiting.set(key, { items, done });
    return done;
  };
}

const AT_ONCE = 8;

/** For lists whose length a client decides: everybody else waits behind what is asked of the database at once. */
export async function fewAtOnce<Item, Result>(
  items: readonly Item[],
  run: (item: Item) => Promise<Result>,
): Promise<Result[]> {
  const results: Result[] = [];
  for (const some of toPortions(items, AT_ONCE)) results.push(...(await Promise.all(some.map(run))));
  return results;
}

const pausing: (() => void)[] = [];

/** For long work to await between its pieces: in each turn of the event loop one of them runs, however many are under way. */
export function nextTurn(): Promise<void> {
  return new Promise((resolve) => {
    if (pausing.push(resolve) === 1) setImmediate(resume);
  });
}

function resume(): void {
  pausing.shift()?.();
  if (pausing.length > 0) setImmediate(resume);
}
