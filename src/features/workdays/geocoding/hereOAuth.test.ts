import { vi } from 'vitest';
import { callFunction } from '@/services/firebase/functions';
import { getHereOAuth } from './hereOAuth';
import { readToken } from './tokenStore';

vi.mock('@/services/firebase/functions', () => ({ callFunction: vi.fn() }));
vi.mock('./tokenStore', () => ({ readToken: vi.fn(), storeToken: vi.fn(async () => {}) }));
vi.useFakeTimers();
afterAll(() => void vi.useRealTimers());

const tokenFor = (seconds: number) => ({ accessToken: `for ${seconds}`, expiresAt: Date.now() + seconds * 1000 });

test('a token serves until a minute before its end, wherever it is kept', async () => {
  vi.mocked(readToken).mockResolvedValueOnce(JSON.stringify(tokenFor(30)));
  vi.mocked(callFunction).mockResolvedValueOnce({ expiresAt: 1 }).mockResolvedValue(tokenFor(120));
  const asked = getHereOAuth().getToken();
  await vi.advanceTimersByTimeAsync(2000);
  expect(await asked).toMatchObject({ accessToken: 'for 120' });
  await getHereOAuth().getToken();
  expect(callFunction).toHaveBeenCalledTimes(2);

  vi.advanceTimersByTime(60_000);
  vi.mocked(readToken).mockResolvedValueOnce(JSON.stringify(tokenFor(90)));
  expect(await getHereOAuth().getToken()).toMatchObject({ accessToken: 'for 90' });
  expect(callFunction).toHaveBeenCalledTimes(2);
});

test('a new token serves on a device whose clock runs ahead', async () => {
  vi.mocked(readToken).mockResolvedValue(null);
  vi.mocked(callFunction).mockResolvedValue(tokenFor(-3600));
  expect(await getHereOAuth().authenticate()).toMatchObject({ accessToken: 'for -3600' });
});

test('a copy that cannot be parsed counts as none', async () => {
  vi.mocked(readToken).mockResolvedValueOnce('{"accessTo');
  vi.mocked(callFunction).mockResolvedValue(tokenFor(600));
  expect(await getHereOAuth().authenticate()).toMatchObject({ accessToken: 'for 600' });
});
