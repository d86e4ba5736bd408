import { Linking } from 'react-native';
import { restartApp } from '@/services/device/restart';
import { followLinks } from './followLinks';

const mockCalls: string[] = [];
let mockReport: (found: object) => void = () => {};
jest.mock('@/settings', () => ({ settings: { APPSFLYER_KEY: 'key', LINK_HOSTS: ['ovanto.example'] } }));
jest.mock('expo', () => ({ reloadAppAsync: async () => {} }));
jest.mock('@/services/analytics/loadAppsFlyer', () => ({
  loadAppsFlyer: async () => ({
    onDeepLink(report: (found: object) => void) {
      mockCalls.push('listen');
      mockReport = report;
      return () => mockCalls.push('stop');
    },
    initSdk: async () => mockCalls.push('start'),
  }),
}));

const settle = () => new Promise((done) => setTimeout(done, 20));

test('one tap opens one link, however many tell of it, and a restart none', async () => {
  const url = 'https://ovanto.example/verification?mode=verifyEmail&oobCode=x';
  jest.spyOn(Linking, 'getInitialURL').mockResolvedValue(url);
  const open = jest.fn();
  const stop = followLinks(open);
  await settle();
  mockReport({ deepLinkStatus: 'FOUND', data: { deep_link_value: 'verification', mode: 'verifyEmail', oobCode: 'x' } });
  expect(open.mock.calls.map(([link]) => link.route)).toEqual([
    ['verification', { mode: 'verifyEmail', oobCode: 'x' }],
  ]);
  stop();
  expect(mockCalls).toEqual(['listen', 'start', 'stop']);

  await restartApp();
  await jest.isolateModulesAsync(async () => {
    const restarted: typeof import('./followLinks') = require('./followLinks');
    restarted.followLinks(open);
    await settle();
  });
  expect(open).toHaveBeenCalledTimes(1);
});
