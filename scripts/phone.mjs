// `npm run phone` (on a Mac also `npm run phone ios`): builds the app, puts it on the connected phone and serves it the code.
// Expo's own app cannot run it, since that lacks most of the native code.
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { prepare, root, stop } from './setup.mjs';

prepare();
const { ANDROID_HOME, EXPO_PUBLIC_FIREBASE_CONFIG, EXPO_PUBLIC_SERVER_URL, PORT } = process.env;
const platform = process.argv[2] === 'ios' ? 'ios' : 'android';
const knowsServer = Boolean(EXPO_PUBLIC_SERVER_URL || EXPO_PUBLIC_FIREBASE_CONFIG);
const run = (command, ...args) => {
  const { status } = spawnSync(command, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' });
  if (status !== 0) process.exit(status ?? 1);
};

/** Leads an address of the phone to the server of this machine. */
const leadToServer = () => {
  const usual = ['Library/Android/sdk', 'Android/Sdk', 'AppData/Local/Android/Sdk'];
  const sdk = ANDROID_HOME || usual.map((path) => join(homedir(), path)).find(existsSync);
  const adb = sdk ? join(sdk, 'platform-tools/adb') : 'adb';
  return spawnSync(adb, ['reverse', 'tcp:3000', `tcp:${PORT || 3000}`], { stdio: 'inherit' }).status === 0;
};

if (platform === 'ios' && !knowsServer) {
  stop('iPhones find the server only by its address: set EXPO_PUBLIC_SERVER_URL in .env, as http://192.168.1.5:3000.');
}
if (platform === 'android' && !leadToServer() && !knowsServer) {
  stop('The phone cannot be reached: connect one alone, and name the folder of the Android SDK in ANDROID_HOME.');
}
if (!existsSync(join(root, platform))) run('npm', 'run', 'prebuild');
run(join(root, 'node_modules', '.bin', 'expo'), `run:${platform}`, '--device');
