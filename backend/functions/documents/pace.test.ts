import { vi } from 'vitest';
import { type Asker, makeInTurn, pace } from './pace';

/** A whole number: the same pieces then take the same time, to the last digit. */
let clock = 1_000_000;
beforeAll(() => void vi.spyOn(performance, 'now').mockImplementation(() => clock));
afterAll(() => void vi.restoreAllMocks());

/** "eve@carrier" is somebody at that network address; "eve@carrier gone" hangs up while waiting. */
function askerOf(name: string, scene: string): Asker {
  const [who = '', address = ''] = name.split(/[@ ]/);
  const hasLeft = () => name.endsWith(' gone');
  return { uid: `${who} ${scene}`, address: `${address} ${scene}`, isProven: !who.startsWith('free'), hasLeft };
}

async function make(pieces: number): Promise<void> {
  for (let piece = 0; piece < pieces; piece++) {
    clock += 5;
    await pace();
  }
}

test.each<[string, before: string[], asking: string[], done: string]>([
  ['who waits longest', [], ['ann@a', 'bob@b', 'cid@c'], 'ann@a bob@b cid@c'],
  ['a colleague of who asks for many', [], ['ann@a', 'ann@a', 'ann@a', 'bob@a'], 'ann@a bob@a ann@a ann@a'],
  ['who has used less', ['ann@a'], ['ann@a', 'bob@a'], 'bob@a ann@a'],
  ['an address that has used less', ['eve@a'], ['new@a', 'eve@b'], 'eve@b new@a'],
  ['who has proven an address', ['free@a', 'ann@b'], ['free@a', 'ann@b'], 'ann@b free@a'],
  ['who is still there', [], ['ann@a gone', 'bob@b'], 'bob@b'],
])('first %s', async (scene, before, asking, done) => {
  for (const name of before) await makeInTurn(askerOf(name, scene), () => make(4));
  const finished: string[] = [];
  // While this one is begun, the others gather.
  const first = makeInTurn(askerOf('first@first', scene), () => make(1));
  const others = asking.map((name) => makeInTurn(askerOf(name, scene), () => make(4)).then(() => finished.push(name)));
  await Promise.allSettled([first, ...others]);
  expect(finished.join(' ')).toBe(done);
});

test('a short document overtakes long ones that were begun before', async () => {
  const finished: string[] = [];
  const ask = (name: string, pieces: number) =>
    makeInTurn(askerOf(name, 'overtaking'), () => make(pieces)).then(() => finished.push(name));
  const long = [1, 2, 3, 4, 5, 6].map((i) => ask(`eve${i}@carrier`, 50));
  await Promise.all([...long, new Promise(setImmediate).then(() => ask('ann@office', 5))]);
  expect(finished[0]).toBe('ann@office');
});

test('a short document takes the place of a long one when several addresses have taken all of them', async () => {
  const finished: string[] = [];
  const scene = 'crowded';
  const ask = (name: string, pieces: number) =>
    makeInTurn(askerOf(name, scene), () => make(pieces)).then(() => finished.push(name));
  const long = ['a', 'b', 'c', 'd'].map((address) => ask(`${address}@${address}`, 2000));
  const begin = clock;
  await vi.waitUntil(() => clock > begin + 10_000, { interval: 1 });
  await ask('ann@office', 5);
  expect(finished).toEqual(['ann@office']);
  // The long ones are made all the same, however many short ones come from elsewhere.
  let others = 0;
  const isLeft = () => ['a@a', 'b@b', 'c@c', 'd@d'].some((name) => !finished.includes(name));
  for (; others < 1000 && isLeft(); others++) {
    const last = clock;
    while (clock < last + 500 && isLeft()) await new Promise(setImmediate);
    await ask(`${others}@${others}`, 1);
  }
  expect(others).toBeLessThan(50);
  await Promise.all(long);
});
