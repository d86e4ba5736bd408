import app from '../../../app.json';

const { slug, version, android } = app.expo;

/** What this build is: told to the crash reporter, compared with the oldest version allowed, shown to people. */
export const identity = { name: slug, version, buildNumber: android.versionCode };
