/*
 * Checks that views and the guard spread much work over turns of the event loop without losing or
 * reordering news. Some tests count the work done between two turns, others look right after a
 * write, before any other turn can run. Slow listeners and rules are played by blocking the
 * thread, either asleep or busy, because the two must have different effects.
 */
import { setImmediate } from 'node:timers/promises';
import { vi } from 'vitest';
import type { DatabaseRules, Json } from '../contracts';
import { createGuard, type Guarded } from './guard';
import { createIndexes } from './indexes';
import { createTree } from './tree';
import { createViews } from './views';

const times = <Item>(count: number, make: (index: number) => Item) => Array.from({ length: count }, (_, i) => make(i));

/** The most that happened in one turn of the event loop, once all of it has. */
async function mostAtOnce(happened: () => number, all: number): Promise<number> {
  // Work done before the first wait counts towards the first turn. Totals of 0, 120 and 300 give
  // steps of 120 and 180, so the result is 180. If the total never reaches `all`, the test runs
  // into its timeout.
  let [before, most] = [0, 0];
  while (before < all) {
    await setImmediate();
    most = Math.max(most, happened() - before);
    before = happened();
  }
  return most;
}

test('thousands of queries at one place hear of a large write in turns, and of its latest state', async () => {
  const tree = createTree();
  const indexes = createIndexes(tree, () => false);
  const views = createViews(tree, indexes);
  const heard = new Map<number, string>();
  const QUERIES = 3000;
  for (const tag of times(QUERIES, (i) => i)) {
    const send = (message: Buffer) => void heard.set(tag, String(message));
    // Each query starts at another key, so no two are the same, yet "bob", "eve" and "zoe" all
    // sort after "a" and every job matches.
    views.subscribe(['jobs'], { i: 'client', sp: 'a', sn: `${tag}` }, { tag, send });
  }
  const write = (client: string) => {
    const jobs = times(500, (i) => ({ path: ['jobs', `j${i}`], json: JSON.stringify({ client }) }));
    for (const { path, json } of jobs) indexes.put(path, JSON.parse(json));
    views.publish(jobs);
  };
  write('bob');
  expect(await mostAtOnce(() => heard.size, QUERIES)).toBeLessThan(QUERIES);
  const haveAllHeard = (client: string) => [...heard.values()].every((message) => message.includes(client));
  expect(haveAllHeard('bob')).toBe(true);
  write('eve');
  // Nothing is awaited between these writes, so the second comes before a later turn could deliver
  // the first. The map keeps the last message of each query, which must end at "zoe".
  write('zoe');
  while (!haveAllHeard('zoe')) await setImmediate();
}, 20_000);

test('nobody hears of a write later because other programs have the processor', () => {
  const tree = createTree();
  const views = createViews(
    tree,
    createIndexes(tree, () => false),
  );
  const clock = new Int32Array(new SharedArrayBuffer(4));
  // Sleeps for 60 ms, as nobody wakes it: time passes, but hardly any processor time is used. All
  // three sends must still happen within `publish`.
  const send = vi.fn(() => void Atomics.wait(clock, 0, 0, 60));
  for (const job of ['a', 'b', 'c']) views.subscribe(['jobs', job], undefined, { tag: undefined, send });
  views.publish([{ path: ['jobs'], json: '{}' }]);
  expect(send).toHaveBeenCalledTimes(3);
});

test('who has yet to hear of a write hears of it before the next one, and not of all that there is', () => {
  const tree = createTree();
  const indexes = createIndexes(tree, () => false);
  const views = createViews(tree, indexes);
  const heard: unknown[] = [];
  const work = () => {
    for (const end = performance.now() + 100; performance.now() < end;);
  };
  // Only the first message keeps the processor busy, for 100 ms, which leaves the second listener
  // waiting after the write of "x".
  views.subscribe(['jobs'], { i: 'a' }, { tag: 1, send: vi.fn().mockImplementationOnce(work) });
  views.subscribe(['jobs'], { i: 'b' }, { tag: 2, send: (message) => heard.push(JSON.parse(String(message)).d) });
  const write = (job: string) => {
    indexes.put(['jobs', job], 1);
    views.publish([{ path: ['jobs', job], json: '1' }]);
  };
  write('x');
  expect(heard).toEqual([]);
  write('y');
  // Two merges with one job each: a full resend would hold x and y together.
  expect(heard).toEqual(['x', 'y'].map((job) => ({ a: 'm', b: { p: 'jobs', d: { [job]: 1 }, t: 2 } })));
});

test('the rights of many listeners that rest on one place are judged in turns', async () => {
  const MANY = 400;
  let isMember: Json = true;
  let judged = 0;
  const rules: Pick<DatabaseRules, 'read'> = {
    read(_path, _caller, _query, read) {
      judged++;
      // At half a millisecond each, 400 judgements take about 200 ms, too long for one turn.
      for (const end = performance.now() + 0.5; performance.now() < end;);
      return read(['member']) === true;
    },
  };
  const guard = createGuard(rules as DatabaseRules, () => isMember);
  const revoked = new Set<Guarded>();
  for (const listener of times(MANY, (i): Guarded => {
    const one: Guarded = {
      path: ['jobs', `${i}`],
      query: undefined,
      caller: () => null,
      revoke: () => void revoked.add(one),
    };
    return one;
  }))
    guard.admit(listener);
  isMember = false;
  // Drops what was counted while the listeners were admitted.
  judged = 0;
  guard.changed([['member']]);
  expect(await mostAtOnce(() => judged, MANY)).toBeLessThan(MANY / 2);
  expect(revoked.size).toBe(MANY);
  guard.stop();
});
