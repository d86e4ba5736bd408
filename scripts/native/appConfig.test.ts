import { execFile } from 'node:child_process';
import { promisify } from 'node:util';

/** What Expo would write into the native projects, as text. */
async function introspect(settings: Record<string, string>): Promise<{ ios: string; android: string }> {
  const env = {
    PATH: process.env.PATH,
    NODE_ENV: 'test' as const,
    EXPO_OFFLINE: '1',
    EXPO_NO_DOTENV: '1',
    ...settings,
  };
  const args = ['node_modules/expo/bin/cli', 'config', '--type', 'introspect', '--json'];
  const { stdout } = await promisify(execFile)(process.execPath, args, { env });
  const { ios, android } = JSON.parse(stdout)['_internal'].modResults;
  return { ios: JSON.stringify(ios), android: JSON.stringify(android) };
}

test('without settings the phone apps declare what they use, in our words, and no more', async () => {
  const { ios, android } = await introspect({});
  expect(ios).toContain('remote-notification');
  expect(ios).not.toMatch(/"audio"|LocationAlways|Allow \$\(PRODUCT_NAME\)|bugsnag|useFrameworks/);
  expect(android).toContain('default_notification_icon');
  expect(android).not.toMatch(/MEDIA_PLAYBACK|BACKGROUND_LOCATION|networkSecurityConfig|API_KEY/);
}, 60_000);

test('keys and a server on plain HTTP reach the native projects', async () => {
  const { ios, android } = await introspect({
    EXPO_PUBLIC_SERVER_URL: 'http://clock.lan:3000',
    EXPO_PUBLIC_BUGSNAG_API_KEY: 'crash-key',
    EXPO_PUBLIC_IOS_CLIENT_ID: '42-abc.apps.googleusercontent.com',
    GOOGLE_ANDROID_MAPS_API_KEY: 'maps-key',
  });
  for (const part of ['"clock.lan"', 'crash-key', 'com.googleusercontent.apps.42-abc']) expect(ios).toContain(part);
  for (const part of ['networkSecurityConfig', 'crash-key', 'maps-key']) expect(android).toContain(part);
}, 60_000);
