import { noteCaller } from '../callers/quotas';
import { createWorkers } from './workers';

test('whoever holds up others is kept beside them, and all of a network address once several have done so there', () => {
  const claims = { auth_time: 0, iat: 0, exp: 0, firebase: { sign_in_provider: 'password', identities: {} } };
  for (const name of ['eve', 'mallory', 'ann']) noteCaller({ ...claims, sub: name }, '203.0.113.66');
  noteCaller({ ...claims, sub: 'bob' }, '198.51.100.7');
  const held: ((who: string) => void)[] = [];
  const workers = createWorkers((_place, _patience, onHeld) => {
    held.push(onHeld);
    return { ready: new Promise(() => {}), ended: new Promise(() => {}), end() {} };
  });
  void workers.start();
  const isSlow = () => ['eve', 'mallory', 'ann', 'bob'].map(workers.isSlow);

  held[0]?.('eve');
  expect(isSlow()).toEqual([true, false, false, false]);
  held[1]?.('mallory');
  expect(isSlow()).toEqual([true, true, true, false]);
});
