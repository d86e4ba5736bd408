import { afterEach, beforeEach, vi } from 'vitest';
import { notify } from '../reporting/notify';
import { getListenersManager } from './listenersManager';

vi.mock('../reporting/notify', () => ({ notify: vi.fn() }));

const manager = getListenersManager();
const error = new Error('permission denied');

/** A source that somebody can listen to, and that can fail. */
function createSource() {
  const fails = new Set<(error: Error) => void>();
  const attach = vi.fn((onError: (error: Error) => void) => {
    fails.add(onError);
    return () => void fails.delete(onError);
  });
  return { attach, fail: () => fails.forEach((onError) => onError(error)), listening: () => fails.size };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  manager.removeAllListeners();
  vi.useRealTimers();
  vi.clearAllMocks();
});

test('an id has one listener, and an older stop leaves the newer one alone', () => {
  const [first, second] = [createSource(), createSource()];
  const stopFirst = manager.addListener('jobs', first);
  const stopSecond = manager.addListener('jobs', second);
  expect([first.listening(), second.listening()]).toEqual([0, 1]);
  stopFirst();
  expect(second.listening()).toBe(1);
  stopSecond();
  expect(second.listening()).toBe(0);
  expect(manager.listenerExists('jobs')).toBe(false);
});

test('six errors bring a new attempt each; the seventh and all later ones of the id go to the caller', () => {
  const source = createSource();
  const onError = vi.fn();
  const stop = manager.addListener('clients', { ...source, onError });
  for (let attempt = 1; attempt <= 6; attempt++) {
    source.fail();
    vi.advanceTimersByTime(1999);
    expect(source.attach).toHaveBeenCalledTimes(attempt);
    vi.advanceTimersByTime(1);
    expect(source.attach).toHaveBeenCalledTimes(attempt + 1);
  }
  expect(source.listening()).toBe(1);
  expect(onError).not.toHaveBeenCalled();

  source.fail();
  stop();
  manager.addListener('clients', { ...source, onError });
  source.fail();
  vi.runAllTimers();
  expect(onError.mock.calls).toEqual([[error], [error]]);
  expect(source.attach).toHaveBeenCalledTimes(8);
  expect(notify).toHaveBeenCalledTimes(8);
});

test.each([
  ['its stop', (stop: () => void) => stop()],
  ['its id', () => manager.removeListener('company')],
  ['the end of all', () => manager.removeAllListeners()],
  ['another listener', () => void manager.addListener('company', createSource())],
])('a listener that waits for its next attempt does not survive %s', (_, end) => {
  const source = createSource();
  const stop = manager.addListener('company', source);
  source.fail();
  end(stop);
  vi.runAllTimers();
  expect(source.attach).toHaveBeenCalledTimes(1);
  expect(source.listening()).toBe(0);
});
