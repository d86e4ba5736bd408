import { afterEach, vi } from 'vitest';
import { notify } from '../reporting/notify';
import { getListenersManager } from './listenersManager';

vi.mock('../reporting/notify', () => ({ notify: vi.fn() }));

const manager = getListenersManager();
const error = new Error('permission denied');

/** A source that somebody can listen to, and that can fail. */
function createSource() {
  const fails = new Set<(error: Error) => void>();
  const attach = vi.fn((_onNext: unknown, onError: (error: Error) => void) => {
    fails.add(onError);
    return () => void fails.delete(onError);
  });
  return {
    attach,
    onNext: () => {},
    fail: () => fails.forEach((onError) => onError(error)),
    listening: () => fails.size,
  };
}

beforeAll(() => void vi.useFakeTimers());
afterAll(() => void vi.useRealTimers());
afterEach(() => {
  manager.removeAllListeners();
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

describe.each([
  ['its stop', (stop: () => void) => stop()],
  ['its id', () => manager.removeListener('company')],
  ['the end of all', () => manager.removeAllListeners()],
  ['another listener', () => void manager.addListener('company', createSource())],
])('%s ends a listener', (_, end) => {
  test('that waits for its next attempt', () => {
    const source = createSource();
    const stop = manager.addListener('company', source);
    source.fail();
    end(stop);
    vi.runAllTimers();
    expect(source.attach).toHaveBeenCalledTimes(1);
    expect(source.listening()).toBe(0);
  });

  test('together with the changes that it has not shown yet', () => {
    vi.advanceTimersByTime(10_000);
    const onNext = vi.fn();
    let tell = (_change: number) => {};
    const attach = (next: typeof tell) => {
      tell = next;
      return () => {};
    };
    const stop = manager.addListener('company', { attach, onNext });
    for (let change = 0; change < 20; change++) tell(change);
    const shown = onNext.mock.calls.length;
    end(stop);
    tell(20);
    vi.runAllTimers();
    expect(onNext).toHaveBeenCalledTimes(shown);
    expect(shown).toBeLessThan(20);
  });
});
