const { withEntitlementsPlist } = require('expo/config-plugins');

/** Expo adds the right to every app that has the package, and Apple's reviewers look for the button. */
module.exports = (config) =>
  withEntitlementsPlist(config, (mod) => {
    delete mod.modResults['com.apple.developer.applesignin'];
    return mod;
  });
