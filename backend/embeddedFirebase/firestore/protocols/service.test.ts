import { vi } from 'vitest';
import { claimsOf } from '../../testing/claims';
import { openEngine } from '../testing/engine';
import { createService } from './service';

const claims = claimsOf('ann');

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
