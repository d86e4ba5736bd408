const { mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const {
  AndroidConfig,
  withAndroidManifest,
  withDangerousMod,
  withInfoPlist,
  withPlugins,
} = require('expo/config-plugins');

/** Release builds refuse plain HTTP. This allows it to one host and to no other. */
module.exports = (config, { host }) =>
  withPlugins(config, [
    [withInfoPlist, (mod) => allowOnIos(mod, host)],
    [withAndroidManifest, nameAndroidRules],
    [withDangerousMod, ['android', (mod) => writeAndroidRules(mod, host)]],
  ]);

function allowOnIos(mod, host) {
  mod.modResults.NSAppTransportSecurity = {
    ...mod.modResults.NSAppTransportSecurity,
    NSExceptionDomains: { [host]: { NSExceptionAllowsInsecureHTTPLoads: true } },
  };
  // iPhones ask before an app may reach the machines around them.
  mod.modResults.NSLocalNetworkUsageDescription = "Ovanto reaches your company's own server in this network.";
  return mod;
}

function nameAndroidRules(mod) {
  const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
  application.$['android:networkSecurityConfig'] = '@xml/network_security_config';
  return mod;
}

function writeAndroidRules(mod, host) {
  const rules = {
    main: `<domain-config cleartextTrafficPermitted="true"><domain includeSubdomains="false">${host}</domain></domain-config>`,
    // Debug builds also fetch their bundle over plain HTTP, from wherever it is served.
    debug: '<base-config cleartextTrafficPermitted="true" />',
  };
  for (const [variant, rule] of Object.entries(rules)) {
    const folder = join(mod.modRequest.platformProjectRoot, 'app/src', variant, 'res/xml');
    mkdirSync(folder, { recursive: true });
    writeFileSync(
      join(folder, 'network_security_config.xml'),
      `<network-security-config>${rule}</network-security-config>\n`,
    );
  }
  return mod;
}
