const { withPlugins } = require('expo/config-plugins');

const plugins = [
  ['@react-native-firebase/app', { ios: { disableSPM: true } }],
  '@react-native-firebase/analytics',
  '@react-native-firebase/crashlytics',
  '@react-native-firebase/messaging',
  './scripts/native/withStaticFrameworks.cjs',
];

/** Firebase's plugins change both platforms, and end the build of one that has no service file: that one stays as it is. */
module.exports = (config) => {
  const before = { ios: { ...config.mods?.ios }, android: { ...config.mods?.android } };
  const changed = withPlugins(config, plugins);
  for (const platform of ['ios', 'android']) {
    if (!config[platform].googleServicesFile) changed.mods[platform] = before[platform];
  }
  return changed;
};
