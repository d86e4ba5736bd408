const { withEntitlementsPlist } = require('expo/config-plugins');

/** Expo adds a right to every app that has its package, and Apple asks what it is for. */
module.exports = (config, name) =>
  withEntitlementsPlist(config, (mod) => {
    delete mod.modResults[name];
    return mod;
  });
