const { withPodfileProperties } = require('expo/config-plugins');

/** Firebase's Swift pods build only as frameworks; their React Native wrappers must stay libraries. */
module.exports = (config) =>
  withPodfileProperties(config, (mod) => {
    mod.modResults['ios.useFrameworks'] = 'static';
    mod.modResults['ios.forceStaticLinking'] = JSON.stringify([
      'RNFBApp',
      'RNFBAnalytics',
      'RNFBCrashlytics',
      'RNFBMessaging',
    ]);
    return mod;
  });
