const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins');

/** AppsFlyer's library declares backup rules too, and Android builds nothing while two disagree: the app's own win. */
module.exports = (config) =>
  withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    application.$['tools:replace'] = 'android:fullBackupContent,android:dataExtractionRules';
    return mod;
  });
