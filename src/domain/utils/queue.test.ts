import { pause } from './pause';
import { createQueue } from './queue';

test('work of one key runs in order, also after a failure; other keys do not wait; several keys wait for all', async () => {
  const queue = createQueue();
  const done: string[] = [];
  const work = (name: string, ms: number) => async () => {
    await pause(ms);
    done.push(name);
    if (name === 'broken') throw new Error(name);
  };
  const results = [
    queue('a', work('broken', 30)),
    queue('a', work('second', 0)),
    queue('b', work('other', 10)),
    queue(['a', 'b'], work('both', 0)),
    queue('b', work('last', 0)),
  ];
  expect((await Promise.allSettled(results)).map(({ status }) => status)).toEqual([
    'rejected',
    ...Array(4).fill('fulfilled'),
  ]);
  expect(done).toEqual(['other', 'broken', 'second', 'both', 'last']);
});
