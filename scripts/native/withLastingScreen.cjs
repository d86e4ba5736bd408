const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins');

const CHANGES = ['fontScale', 'fontWeightAdjustment', 'density', 'colorMode', 'navigation', 'touchscreen'];

/**
 * Android builds the screen anew after a change that is not listed here, while the app's code runs on: then the old screen
 * would end what the new one has just started to listen to.
 */
module.exports = (config) =>
  withAndroidManifest(config, (mod) => {
    const { $: activity } = AndroidConfig.Manifest.getMainActivityOrThrow(mod.modResults);
    const listed = activity['android:configChanges'].split('|');
    activity['android:configChanges'] = [...new Set([...listed, ...CHANGES])].join('|');
    return mod;
  });
