import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, vi } from 'vitest';
import { createConfig } from '../../../backend/embeddedFirebase/config';

const device = vi.hoisted(() => new Map<string, string>());
vi.mock('@react-native-async-storage/async-storage', () => ({
  default: {
    getItem: async (key: string) => device.get(key) ?? null,
    setItem: async (key: string, text: string) => void device.set(key, text),
  },
}));

const servers: Server[] = [];
afterEach(() => servers.forEach((server) => server.close()));

/** The app on the same device again, with a server that has these values. */
async function startApp(values: Record<string, string>) {
  const answer = createConfig(values);
  const requests: string[] = [];
  const server = createServer((request, response) => {
    const url = new URL(`http://localhost${request.url}`);
    requests.push(url.pathname.split('/').pop() ?? '');
    void answer(request, response, url);
  });
  servers.push(server);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  vi.resetModules();
  const { setServer } = await import('../server/serverUrl');
  setServer({ url: `http://127.0.0.1:${port}` });
  return { requests, ...(await import('./remoteConfig')) };
}

test('values are fetched until there are some, and then only on request', async () => {
  const offline = await startApp({});
  servers[0]?.close();
  await expect(offline.initRemoteConfig()).rejects.toThrow();
  expect(device.has('REMOTE_CONFIG')).toBe(false);

  const first = await startApp({ inactivity_threshold_days: '5' });
  expect(first.getRemoteConfigValue('inactivity_threshold_days')).toBe(0);
  expect(await first.initRemoteConfig()).toBe(true);
  expect(device.get('REMOTE_CONFIG')).toBe('TRUE');
  expect(first.getRemoteConfigValue('inactivity_threshold_days')).toBe(5);

  const second = await startApp({ inactivity_threshold_days: '6', web_test_color: 'b' });
  await second.initRemoteConfig();
  expect(second.requests).toEqual([]);
  expect(second.getRemoteConfigValues()).toEqual({ inactivity_threshold_days: '5' });
  expect(await second.fetchRemoteConfig()).toBe(true);
  expect(second.getRemoteConfigValues()).toEqual({ inactivity_threshold_days: '6', web_test_color: 'b' });
  expect(await second.fetchRemoteConfig()).toBe(false);
});

test('a device keeps its installation and renews the token that ran out', async () => {
  device.clear();
  const app = await startApp({});
  const token = await app.getInstallationToken();
  expect(await app.getInstallationToken()).toBe(token);
  vi.useFakeTimers({ now: Date.now() + 8 * 24 * 3_600_000, toFake: ['Date'] });
  expect(await app.getInstallationToken()).not.toBe(token);
  vi.useRealTimers();
  expect(app.requests).toEqual(['installations', 'authTokens:generate']);
});
