// Without its service files, Firebase's native code is left out of the phone apps.
import { existsSync } from 'node:fs';

// Gradle and CocoaPods read this file without the settings that Expo's commands load.
const envFile = `${import.meta.dirname}/.env`;
if (existsSync(envFile)) process.loadEnvFile(envFile);

const platforms = {
  ...(!process.env.GOOGLE_SERVICES_JSON && { android: null }),
  ...(!process.env.GOOGLE_SERVICES_PLIST && { ios: null }),
};

export default {
  dependencies: Object.fromEntries(
    ['app', 'analytics', 'crashlytics', 'messaging'].map((name) => [`@react-native-firebase/${name}`, { platforms }]),
  ),
};
