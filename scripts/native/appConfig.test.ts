import { execFile } from 'node:child_process';
import { copyFileSync, mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { promisify } from 'node:util';

type Settings = Record<string, string>;

/** The project without what `npm run prebuild` and a developer's own settings have left in it, upon which Expo builds. */
const project = mkdtempSync(join(tmpdir(), 'ovanto-phones-'));
beforeAll(() => {
  for (const entry of readdirSync('.', { withFileTypes: true })) {
    if (/^(\..*|android|ios)$/.test(entry.name)) continue;
    const put = entry.isFile() ? copyFileSync : symlinkSync;
    put(resolve(entry.name), join(project, entry.name));
  }
});
afterAll(() => rmSync(project, { recursive: true }));

/** What one of Expo's tools says, given these settings and no others. */
async function run(settings: Settings, ...command: string[]): Promise<string> {
  const env = { PATH: process.env.PATH, NODE_ENV: 'test' as const, EXPO_OFFLINE: '1', EXPO_NO_DOTENV: '1', CI: '1' };
  const { stdout } = await promisify(execFile)(process.execPath, command, {
    cwd: project,
    env: { ...env, ...settings },
  });
  return stdout;
}

const expo = 'node_modules/expo/bin/cli';

interface Named {
  $: Record<string, string>;
}

/** What Expo would write into the native projects. */
async function readProjects(settings: Settings) {
  const config = JSON.parse(await run(settings, expo, 'config', '--type', 'introspect', '--json'));
  const { ios, android } = config['_internal'].modResults;
  const { manifest } = android.manifest;
  const [application] = manifest.application;
  return {
    plist: ios.infoPlist,
    entitlements: ios.entitlements,
    permissions: manifest['uses-permission']
      .filter(({ $ }: Named) => $['tools:node'] !== 'remove')
      .map(({ $ }: Named) => $['android:name']?.replace('android.permission.', ''))
      .toSorted(),
    application: application.$,
    keptChanges: application.activity[0].$['android:configChanges'].split('|'),
    metaData: Object.fromEntries(application['meta-data'].map(({ $ }: Named) => [$['android:name'], $])),
    links: application.activity[0]['intent-filter'].flatMap((filter: { data?: Named[] }) => filter.data ?? []),
    strings: JSON.stringify(android.strings),
  };
}

/** The packages whose native code is built in. */
async function readLinked(platform: string, settings: Settings = {}): Promise<string[]> {
  const tool = 'node_modules/.bin/expo-modules-autolinking';
  const answer = await run(settings, tool, 'react-native-config', '--json', '--platform', platform);
  return Object.keys(JSON.parse(answer).dependencies);
}

test('without settings the phone apps declare what they use, in our words, and no more', async () => {
  const { plist, entitlements, permissions, application, keptChanges, metaData, strings } = await readProjects({});
  expect(plist.ITSAppUsesNonExemptEncryption).toBe(false);
  expect(plist.UIBackgroundModes).toEqual(['fetch', 'processing']);
  expect(JSON.stringify(plist)).not.toMatch(/LocationAlways|Allow \$\(PRODUCT_NAME\)|bugsnag/);
  expect(entitlements).toEqual({});
  expect(permissions).toEqual([
    'ACCESS_COARSE_LOCATION',
    'ACCESS_FINE_LOCATION',
    'CAMERA',
    'INTERNET',
    'MODIFY_AUDIO_SETTINGS',
    'READ_EXTERNAL_STORAGE',
    'RECORD_AUDIO',
    'VIBRATE',
    'WRITE_EXTERNAL_STORAGE',
  ]);
  expect(application).not.toHaveProperty('tools:replace');
  expect(application).not.toHaveProperty('android:networkSecurityConfig');
  expect(keptChanges).toEqual(expect.arrayContaining(['orientation', 'locale', 'fontScale', 'density']));
  expect(metaData).toHaveProperty(['com.google.firebase.messaging.default_notification_icon']);
  expect(JSON.stringify(metaData)).not.toContain('API_KEY');
  // Either would set the direction from the phone's language at every start, over the one chosen in the app.
  expect([plist.ExpoLocalization_supportsRTL, strings.includes('supportsRTL')]).toEqual([undefined, false]);
}, 60_000);

test('keys, links and a server on plain HTTP reach the native projects', async () => {
  const { plist, entitlements, application, metaData, links } = await readProjects({
    EXPO_PUBLIC_SERVER_URL: 'http://clock.lan:3000',
    EXPO_PUBLIC_BUGSNAG_API_KEY: 'crash-key',
    EXPO_PUBLIC_IOS_CLIENT_ID: '42-abc.apps.googleusercontent.com',
    EXPO_PUBLIC_GOOGLE_ANDROID_MAPS_API_KEY: 'maps-key',
    EXPO_PUBLIC_APPSFLYER_KEY: 'attribution-key',
    EXPO_PUBLIC_FIREBASE_CONFIG: '{}',
    EXPO_PUBLIC_LINK_HOSTS: 'go.clock.test',
    GOOGLE_SERVICES_JSON: 'services.json',
  });
  expect(plist).toMatchObject({
    bugsnag: { apiKey: 'crash-key' },
    NSAppTransportSecurity: { NSExceptionDomains: { 'clock.lan': { NSExceptionAllowsInsecureHTTPLoads: true } } },
    NSLocalNetworkUsageDescription: expect.stringContaining('server'),
  });
  expect(JSON.stringify(plist.CFBundleURLTypes)).toContain('com.googleusercontent.apps.42-abc');
  expect(entitlements).toMatchObject({
    'com.apple.developer.applesignin': ['Default'],
    'com.apple.developer.associated-domains': ['applinks:go.clock.test'],
  });
  expect(links).toContainEqual({
    $: { 'android:scheme': 'https', 'android:host': 'go.clock.test', 'android:path': '/verification' },
  });
  // The libraries declare the same in their own way, and two that disagree end the build.
  expect(application).toMatchObject({
    'android:networkSecurityConfig': '@xml/network_security_config',
    'tools:replace': 'android:fullBackupContent,android:dataExtractionRules',
  });
  expect(metaData).toMatchObject({
    'com.bugsnag.android.API_KEY': { 'android:value': 'crash-key' },
    'com.google.android.geo.API_KEY': { 'android:value': 'maps-key' },
    'com.google.firebase.messaging.default_notification_color': { 'tools:replace': 'android:resource' },
  });
}, 60_000);

test('the native code of a service is built in with its key only', async () => {
  const optional = (names: string[]) => names.filter((name) => /appsflyer|firebase/.test(name)).length;
  const keys = { EXPO_PUBLIC_APPSFLYER_KEY: 'key', GOOGLE_SERVICES_JSON: 'services.json' };
  const linked = [readLinked('android'), readLinked('ios'), readLinked('android', keys), readLinked('ios', keys)];
  expect((await Promise.all(linked)).map(optional)).toEqual([0, 0, 5, 1]);
}, 60_000);

test("Firebase's service file of one platform is enough for that one, and leaves the other alone", async () => {
  const file = join(project, 'services');
  writeFileSync(file, '<plist><dict/></plist>');
  const read = (path: string) => readFileSync(join(project, path), 'utf8');
  for (const platform of ['android', 'ios']) {
    const setting = platform === 'ios' ? 'GOOGLE_SERVICES_PLIST' : 'GOOGLE_SERVICES_JSON';
    const template = ['--template', './node_modules/expo/template.tgz'];
    await run({ [setting]: file }, expo, 'prebuild', '--clean', '--no-install', ...template);
    expect({
      android: read('android/app/build.gradle').includes('google-services'),
      ios: read('ios/Ovanto/AppDelegate.swift').includes('FirebaseApp.configure()'),
      pushes: read('ios/Ovanto/Ovanto.entitlements').includes('aps-environment'),
    }).toEqual({ android: platform === 'android', ios: platform === 'ios', pushes: platform === 'ios' });
  }
}, 60_000);

test('firebase.json has no single quotes: Xcode takes its text into some, and builds nothing', () => {
  expect(readFileSync('firebase.json', 'utf8')).not.toContain("'");
});
