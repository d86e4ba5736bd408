import { pause } from './pause';
import { createPlaces } from './rota';

test('so many run at once and one of each caller, and whoever asks little does not wait for those who ask much', async () => {
  const inPlace = createPlaces(2);
  const done: string[] = [];
  let [running, most] = [0, 0];
  const work = (name: string) => async () => {
    most = Math.max(most, ++running);
    await pause(5);
    running--;
    done.push(name);
    if (name === 'a1') throw new Error(name);
    return name;
  };
  const results = await Promise.allSettled([
    ...['a1', 'a2', 'a3', 'a4'].map((name) => inPlace('a', work(name))),
    ...['b1', 'c1', 'c2'].map((name) => inPlace(name.slice(0, 1), work(name))),
  ]);
  expect(most).toBe(2);
  expect(results.map((result) => (result.status === 'fulfilled' ? result.value : 'failed'))).toEqual([
    'failed',
    'a2',
    'a3',
    'a4',
    'b1',
    'c1',
    'c2',
  ]);
  expect(done.indexOf('c1')).toBeLessThan(done.indexOf('a3'));
});
