const { withMainActivity } = require('expo/config-plugins');

const imports = `
import android.content.Intent`;

const methods = `
  private var isStarted = false

  override fun onResume() {
    super.onResume()
    isStarted = true
  }

  override fun onNewIntent(intent: Intent) {
    // At the start nobody listens yet: the app asks later what it was opened with. AppsFlyer always looks for links here.
    if (!isStarted || intent.data != null) setIntent(intent)
    super.onNewIntent(intent)
  }
`;

const firstLines = `
    if (savedInstanceState != null || intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY != 0) {
      intent = Intent(Intent.ACTION_MAIN)
    }`;

/**
 * When Android has ended the app, it builds the screen anew with the link or the notice that opened it first, perhaps days
 * ago. One that is tapped only then is handed over before the app's code runs.
 */
module.exports = (config) =>
  withMainActivity(config, (mod) => {
    addAfter(mod.modResults, /^package .*$/m, imports);
    addAfter(mod.modResults, /^class MainActivity : ReactActivity\(\) \{$/m, methods);
    addAfter(mod.modResults, /override fun onCreate\(savedInstanceState: Bundle\?\) \{$/m, firstLines);
    return mod;
  });

function addAfter(file, anchor, lines) {
  if (!anchor.test(file.contents)) throw new Error(`${file.path} has no place for:${lines}`);
  if (!file.contents.includes(lines)) file.contents = file.contents.replace(anchor, `$&${lines}`);
}
