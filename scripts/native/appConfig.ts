// The phone apps. `npm run prebuild` makes the native projects from this and from the settings in `.env`.
import type { ExpoConfig } from 'expo/config';
import { colors } from '../../src/components/theme/colors';
import { settings } from '../../src/settings';
import release from '../../version.json';
import links from './links.json';

type Plugins = NonNullable<ExpoConfig['plugins']>;

const { GOOGLE_SERVICES_JSON, GOOGLE_SERVICES_PLIST } = process.env;

const cameraPermission = 'Ovanto uses the camera for clock-in photos, pictures of your work and invitation codes.';
const microphonePermission = 'Ovanto uses the microphone when you record a voice message or a video.';
const photosPermission = 'Ovanto opens your photos so that you can choose which to attach or use as a profile picture.';
const locationWhenInUsePermission =
  'Ovanto notes where you clock in and out if your company asks for it, and finds job sites near you.';

export const appConfig = (): ExpoConfig => ({
  name: 'Ovanto',
  slug: 'ovanto',
  scheme: 'ovanto',
  version: release.version,
  platforms: ['ios', 'android'],
  orientation: 'default',
  userInterfaceStyle: 'light',
  icon: './assets/icon.png',
  ios: {
    bundleIdentifier: links.appId,
    buildNumber: String(release.buildNumber),
    supportsTablet: true,
    // An empty list would still ask Apple for the right to open links.
    associatedDomains: settings.LINK_HOSTS.length ? settings.LINK_HOSTS.map((host) => `applinks:${host}`) : undefined,
    googleServicesFile: GOOGLE_SERVICES_PLIST || undefined,
    // The app encrypts by HTTPS alone. Without this, each upload waits until somebody has told Apple so.
    config: { usesNonExemptEncryption: false },
    // The share sheet offers to save a picture.
    infoPlist: { NSPhotoLibraryAddUsageDescription: 'Ovanto saves the pictures that you choose to your photos.' },
  },
  android: {
    package: links.appId,
    versionCode: release.buildNumber,
    adaptiveIcon: {
      foregroundImage: './assets/icon-foreground.png',
      monochromeImage: './assets/icon-foreground.png',
      backgroundColor: colors.highlight,
    },
    googleServicesFile: GOOGLE_SERVICES_JSON || undefined,
    // The template asks for it, for the sake of the developer menu.
    blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW'],
    intentFilters: settings.LINK_HOSTS.map((host) => ({
      action: 'VIEW',
      autoVerify: true,
      data: links.paths.map((path) => ({ scheme: 'https', host, path })),
      category: ['BROWSABLE', 'DEFAULT'],
    })),
  },
  plugins: [
    ...pushRight(),
    ...device,
    ...firebase(),
    ...appleSignIn(),
    ...googleSignIn(),
    ...attribution(),
    ...crashReports(),
    ...plainHttp(),
  ],
});

/** `false` takes back a permission that a package would declare and the app never asks for. */
const device: Plugins = [
  ['expo-splash-screen', { image: './assets/splash.png', imageWidth: 96, backgroundColor: colors.appBackground }],
  [
    'expo-notifications',
    {
      icon: './assets/notification.png',
      color: colors.highlight,
      enableBackgroundRemoteNotifications: Boolean(GOOGLE_SERVICES_PLIST),
    },
  ],
  ['expo-camera', { cameraPermission, microphonePermission }],
  ['expo-image-picker', { cameraPermission, microphonePermission, photosPermission }],
  ['expo-audio', { microphonePermission, enableBackgroundPlayback: false }],
  [
    'expo-location',
    {
      locationWhenInUsePermission,
      locationAlwaysPermission: false,
      locationAlwaysAndWhenInUsePermission: false,
      // Apple asks for a text, since the module could read it.
      motionUsagePermission: 'Ovanto does not read your motion or fitness data.',
    },
  ],
  ['expo-secure-store', { faceIDPermission: false }],
  ['expo-navigation-bar', { enforceContrast: false }],
  ['react-native-maps', { androidGoogleMapsApiKey: settings.GOOGLE_ANDROID_MAPS_API_KEY || undefined }],
  'expo-background-task',
  'expo-document-picker',
  'expo-localization',
  'expo-screen-orientation',
  'expo-sharing',
  'expo-status-bar',
  'expo-system-ui',
  'expo-video',
  './scripts/native/withNewIntentsOnly.cjs',
  './scripts/native/withLastingScreen.cjs',
  './scripts/native/withGradleSettings.cjs',
];

/** Push notifications, Analytics and Crashlytics. `react-native.config.js` links their code on the same condition. */
function firebase(): Plugins {
  return GOOGLE_SERVICES_JSON || GOOGLE_SERVICES_PLIST ? ['./scripts/native/withFirebase.cjs'] : [];
}

/** Of what the plugins do to a file, that of the last comes first: this one takes back what Expo's will have added. */
function pushRight(): Plugins {
  return GOOGLE_SERVICES_PLIST ? [] : [['./scripts/native/withoutEntitlement.cjs', 'aps-environment']];
}

/** A company's own server has no sign-in with Apple. */
function appleSignIn(): Plugins {
  return [
    settings.FIREBASE
      ? 'expo-apple-authentication'
      : ['./scripts/native/withoutEntitlement.cjs', 'com.apple.developer.applesignin'],
  ];
}

/** On iOS, Google returns to the app by its client id written backwards. Firebase's service file names it too. */
function googleSignIn(): Plugins {
  const plugin = '@react-native-google-signin/google-signin';
  if (!settings.IOS_CLIENT_ID) return GOOGLE_SERVICES_PLIST ? [plugin] : [];
  return [[plugin, { iosUrlScheme: settings.IOS_CLIENT_ID.split('.').toReversed().join('.') }]];
}

/** `react-native.config.js` links its code on the same condition. */
function attribution(): Plugins {
  return settings.APPSFLYER_KEY ? ['react-native-appsflyer', './scripts/native/withOwnBackupRules.cjs'] : [];
}

function crashReports(): Plugins {
  const apiKey = settings.BUGSNAG_API_KEY;
  return apiKey ? [['./scripts/native/withBugsnag.cjs', { apiKey }]] : [];
}

function plainHttp(): Plugins {
  const server = settings.SERVER_URL ? new URL(settings.SERVER_URL) : undefined;
  return server?.protocol === 'http:' ? [['./scripts/native/withPlainHttp.cjs', { host: server.hostname }]] : [];
}
