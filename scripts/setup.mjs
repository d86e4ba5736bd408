// What `npm start` and `npm test` need before they can run: packages that fit the lock file, and settings from `.env`.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

export const root = join(import.meta.dirname, '..');
const stamp = join(root, 'node_modules', '.installed');

/** Ends with one sentence instead of a stack. */
export const stop = (sentence) => {
  console.error(sentence);
  process.exit(1);
};

export const prepare = () => {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    stop(`Ovanto needs Node 20.19 or newer; this is ${process.versions.node}.`);
  }
  if (existsSync(join(root, '.env'))) process.loadEnvFile(join(root, '.env'));
  const lock = createHash('sha256').update(readFileSync(join(root, 'package-lock.json')));
  const wanted = lock.update(process.versions.modules).digest('hex');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;
  console.log('Installing packages (about a minute, only when they changed) …');
  const { status, stdout, stderr } = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    encoding: 'utf8',
    shell: process.platform === 'win32',
  });
  if (status !== 0) stop(installFailure(`${stdout}\n${stderr}`));
  writeFileSync(stamp, wanted);
};

const installFailure = (output) => {
  if (/ENOSPC/.test(output)) return 'The disk is full: installing the packages needs about 1.5 GB.';
  if (/node-gyp|not found: make|gyp ERR/.test(output)) {
    return 'The database package must be compiled on this machine, which needs Python 3, make and a C++ compiler (Debian: apt install python3 make g++).';
  }
  if (/ENOTFOUND|ECONNREFUSED|ETIMEDOUT|EAI_AGAIN/.test(output)) {
    return 'The package registry cannot be reached; the first start needs a connection.';
  }
  return `Installing the packages failed:\n${output.trim()}`;
};
