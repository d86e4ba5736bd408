import { vi } from 'vitest';
import type { Claims } from '../../contracts';
import { openEngine } from '../testing/engine';
import { createService } from './service';

const claims: Claims = {
  sub: 'ann',
  auth_time: 0,
  iat: 0,
  exp: 0,
  firebase: { sign_in_provider: 'password', identities: {} },
};

test('a stream ends with its token, and a false token is told', () => {
  vi.useFakeTimers();
  const { engine, remove } = openEngine();
  const exp = Date.now() / 1000 + 60;
  const service = createService(engine, (token) => (token === 'good' ? { ...claims, exp } : null));
  const stream = { send: vi.fn(), fail: vi.fn(), close: vi.fn() };
  const open = (authorization: string) => service.open({ method: 'Listen', authorization, socket: {} }, stream);
  expect(() => open('Bearer bad')).toThrow(expect.objectContaining({ status: 'UNAUTHENTICATED' }));
  open('Bearer good');
  vi.advanceTimersByTime(59_000);
  expect(stream.close).not.toHaveBeenCalled();
  vi.advanceTimersByTime(2000);
  expect(stream.close).toHaveBeenCalledTimes(1);
  vi.useRealTimers();
  remove();
});
