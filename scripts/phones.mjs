// Bundles the phone apps to Hermes byte code, which compiles every phone-only module.
import { spawnSync } from 'node:child_process';
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { prepare, root, stop } from './setup.mjs';

prepare();
const env = { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' };
for (const platform of ['android', 'ios']) {
  const folder = join('dist-phones', platform);
  const args = ['export', '--platform', platform, '--output-dir', folder];
  const { status, stdout, stderr } = spawnSync(join(root, 'node_modules/.bin/expo'), args, {
    cwd: root,
    env,
    encoding: 'utf8',
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  const bundle = status === 0 ? findBundle(join(root, folder, '_expo', 'static', 'js', platform)) : undefined;
  if (!bundle) stop(`The ${platform} app does not bundle:\n${stdout}\n${stderr}`);
  console.log(`✓ ${platform}: ${(statSync(bundle).size / 1e6).toFixed(1)} MB of byte code`);
}

function findBundle(folder) {
  const name = readdirSync(folder).find((file) => file.endsWith('.hbc'));
  return name && join(folder, name);
}
