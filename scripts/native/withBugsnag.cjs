const {
  AndroidConfig,
  withAndroidManifest,
  withAppDelegate,
  withInfoPlist,
  withMainApplication,
  withPlugins,
} = require('expo/config-plugins');

/** Bugsnag's JavaScript only attaches to a native client, which the app must start itself. */
module.exports = (config, { apiKey }) =>
  withPlugins(config, [
    [withAndroidManifest, (mod) => addAndroidKey(mod, apiKey)],
    [withInfoPlist, (mod) => ({ ...mod, modResults: { ...mod.modResults, bugsnag: { apiKey } } })],
    [withMainApplication, addLine(/super\.onCreate\(\)/, '    com.bugsnag.android.Bugsnag.start(this)')],
    [withAppDelegate, addLine(/^import React$/m, 'import Bugsnag')],
    [withAppDelegate, addLine(/didFinishLaunchingWithOptions[^{]*\{/, '    Bugsnag.start()')],
  ]);

function addAndroidKey(mod, apiKey) {
  const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
  AndroidConfig.Manifest.addMetaDataItemToMainApplication(application, 'com.bugsnag.android.API_KEY', apiKey);
  return mod;
}

const addLine = (anchor, line) => (mod) => {
  const { contents, path } = mod.modResults;
  if (!anchor.test(contents)) throw new Error(`${path} has no place for "${line.trim()}".`);
  if (!contents.includes(line)) mod.modResults.contents = contents.replace(anchor, `$&\n${line}`);
  return mod;
};
