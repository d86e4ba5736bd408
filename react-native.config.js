// The native code of services that a build has no keys for is left out of the phone apps.
import { existsSync } from 'node:fs';

// Gradle and CocoaPods read this file without the settings that Expo's commands load.
const envFile = `${import.meta.dirname}/.env`;
if (existsSync(envFile)) process.loadEnvFile(envFile);

const { EXPO_PUBLIC_APPSFLYER_KEY, GOOGLE_SERVICES_JSON, GOOGLE_SERVICES_PLIST } = process.env;

/** `null` leaves a platform out. */
const linkedWith = (android, ios) => ({
  platforms: { ...(!android && { android: null }), ...(!ios && { ios: null }) },
});

const firebase = ['app', 'analytics', 'crashlytics', 'messaging'].map((name) => `@react-native-firebase/${name}`);

export default {
  dependencies: {
    ...Object.fromEntries(firebase.map((name) => [name, linkedWith(GOOGLE_SERVICES_JSON, GOOGLE_SERVICES_PLIST)])),
    'react-native-appsflyer': linkedWith(EXPO_PUBLIC_APPSFLYER_KEY, EXPO_PUBLIC_APPSFLYER_KEY),
  },
};
