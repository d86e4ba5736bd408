import { readFileSync } from 'node:fs';
import { defineConfig, mergeConfig } from 'vitest/config';
import viteConfig, { extensions, rolldownOptions } from './vite.config.mjs';

const { dependencies } = JSON.parse(readFileSync(new URL('package.json', import.meta.url), 'utf8'));
// Bundled once and cached. Left out: what runs on phones or the server only, and navigation, which imports images.
const notBundled =
  /^(react-native|react-native-maps|react-native-appsflyer|lottie-.*|expo-apple-authentication|firebase.*|@react-native-firebase\/.*|@react-native-google-signin\/.*|@react-navigation\/.*|@bugsnag\/.*|@amplitude\/.*|@expo-google-fonts\/.*|@photostructure\/.*|ws|nodemailer|proto.*)$/;
const include = [
  ...Object.keys(dependencies).filter((name) => !notBundled.test(name)),
  'react/jsx-dev-runtime',
  'react-dom/client',
  'lottie-web/build/player/lottie_light',
  '@testing-library/react',
];

/** Where it is about noon now: the demo company works by day, whenever its tests run. */
const noon = 12 - new Date().getUTCHours();
const daytimeZone = `Etc/GMT${noon > 0 ? '-' : '+'}${Math.abs(noon)}`;

export default defineConfig((env) =>
  mergeConfig(viteConfig(env), {
    test: {
      globals: true,
      silent: 'passed-only',
      // Many tests write their times in it.
      env: { TZ: 'UTC' },
      // Only what hangs should end here, however busy the machine is.
      testTimeout: 60_000,
      hookTimeout: 60_000,
      projects: [
        {
          extends: true,
          // Its other form loads React Native itself, which Node cannot read.
          resolve: {
            alias: { '@react-native-community/netinfo': '@react-native-community/netinfo/lib/module/index.js' },
          },
          test: {
            name: 'node',
            environment: 'node',
            include: ['src/**/*.test.ts', 'backend/**/*.test.ts', 'scripts/**/*.test.ts'],
            server: { deps: { inline: [/netinfo/] } },
          },
        },
        {
          extends: true,
          test: {
            name: 'journeys',
            environment: 'node',
            include: ['e2e/**/*.test.ts'],
            globalSetup: ['./e2e/globalSetup.ts'],
            env: { TZ: daytimeZone },
            // After the others and few at a time: each runs a server and a browser.
            sequence: { groupOrder: 1 },
            maxWorkers: '50%',
            testTimeout: 180_000,
            hookTimeout: 120_000,
            expect: { poll: { timeout: 60_000 } },
            // See `setUpBrowser`.
            retry: { count: 1, condition: /browser has been closed|Service worker restarted/ },
          },
        },
        {
          extends: true,
          resolve: { mainFields: ['browser', 'module', 'main'] },
          test: {
            name: 'ui',
            environment: 'happy-dom',
            include: ['src/**/*.test.tsx'],
            setupFiles: ['./vitest.setup.ts'],
            server: { deps: { inline: [/react-native/, /expo/, /@gorhom/, /@react-navigation/] } },
            deps: {
              optimizer: {
                client: { enabled: true, include, rolldownOptions: { ...rolldownOptions, resolve: { extensions } } },
              },
            },
          },
        },
      ],
    },
  }),
);
