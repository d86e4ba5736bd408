// What `npm start` and `npm test` need before they can run: packages that fit the lock file, and settings from `.env`.
import { spawnSync } from 'node:child_process';
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { delimiter, dirname, join } from 'node:path';

export const root = join(import.meta.dirname, '..');
/** Ends with one sentence instead of a stack. */
export const stop = (sentence) => {
  console.error(sentence);
  process.exit(1);
};

export const prepare = () => {
  readEnvironment();
  installPackages();
};

export const readEnvironment = () => {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    stop(`Ovanto needs Node 20.19 or newer; this is ${process.versions.node}.`);
  }
  if (existsSync(join(root, '.env'))) process.loadEnvFile(join(root, '.env'));
};

const packages = join(root, 'node_modules');
/** On the same disk, so that a move takes no time. */
const workshop = join(root, '.cache', 'packages');
const former = join(workshop, 'old');
/** Of this start alone: another one may install at the same time. */
const fresh = join(workshop, `new-${process.pid}`);

/** The old packages stay until all new ones are there: without them there would be no server, also not of the release before. */
export const installPackages = () => {
  // What an earlier start has left that was ended meanwhile.
  if (!existsSync(packages) && existsSync(former)) move(former, packages);
  clearWorkshop();
  if (packagesFit()) return;
  console.log('Installing packages (a minute or two, only when they changed) …');
  mkdirSync(fresh, { recursive: true });
  for (const file of ['package.json', 'package-lock.json', '.npmrc']) {
    if (existsSync(join(root, file))) copyFileSync(join(root, file), join(fresh, file));
  }
  // The database package names Node 22, but runs on all that have the same interface for compiled code.
  const install = () => npm('ci', '--no-audit', '--no-fund', '--loglevel=error', '--engine-strict=false');
  const { status, output } = withAddresses(install) ?? install();
  const failure = status === 0 ? replacePackages() : installFailure(output);
  clearWorkshop();
  if (failure) stop(failure);
};

const replacePackages = () => {
  // Another start was faster, and may run from them already.
  if (packagesFit()) return;
  const isUpdate = existsSync(packages);
  try {
    if (isUpdate) move(packages, former);
    move(join(fresh, 'node_modules'), packages);
  } catch (error) {
    if (isUpdate && !existsSync(packages)) move(former, packages);
    return `The new packages could not take the place of the old ones: ${error.message}`;
  }
};

const PATIENCE = 30_000;

/** On Windows, virus scanners hold files for a while that were just written. */
const move = (from, to) => {
  const end = Date.now() + PATIENCE;
  for (;;) {
    try {
      return renameSync(from, to);
    } catch (error) {
      if (process.platform !== 'win32' || Date.now() > end) throw error;
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 500);
    }
  }
};

const clearWorkshop = () => {
  if (!existsSync(workshop)) return;
  for (const name of readdirSync(workshop)) {
    if (isOfOtherStart(name)) continue;
    try {
      rmSync(join(workshop, name), { recursive: true, force: true, maxRetries: 5 });
    } catch {
      // A program still uses some of it: the next start clears the rest.
    }
  }
};

const isOfOtherStart = (name) => {
  const id = Number(name.split('-')[1]);
  if (!id || id === process.pid) return false;
  try {
    return process.kill(id, 0);
  } catch ({ code }) {
    return code === 'EPERM';
  }
};

/**
 * The lock file names no registry, so npm would ask for all versions of each package first, which takes a third of the time.
 * It prefers this copy. Nothing where a registry keeps its files elsewhere.
 */
const withAddresses = (install) => {
  const copy = join(fresh, 'npm-shrinkwrap.json');
  const registry = npm('config', 'get', 'registry').output.trim().replace(/\/$/, '');
  const lock = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8'));
  for (const [path, entry] of Object.entries(lock.packages)) {
    const name = entry.name ?? path.split('node_modules/').at(-1);
    if (path) entry.resolved ??= `${registry}/${name}/-/${name.split('/').at(-1)}-${entry.version}.tgz`;
  }
  writeFileSync(copy, JSON.stringify(lock));
  const result = install();
  rmSync(copy);
  return /\b(E404|E403|EINTEGRITY)\b/.test(result.output) ? undefined : result;
};

/** npm notes in node_modules what it installed there. */
const packagesFit = () => {
  const installed = readPackages('node_modules/.package-lock.json');
  return Object.entries(readPackages('package-lock.json')).every(
    ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
  );
};

const readPackages = (path) => {
  try {
    return JSON.parse(readFileSync(join(root, path), 'utf8')).packages;
  } catch {
    return {};
  }
};

/** False also without the package to ask with, which is loaded apart, since it may be replaced next. */
export const isDatabaseInUse = (file) => {
  if (!existsSync(file)) return false;
  const script =
    "const { DatabaseSync } = require('@photostructure/sqlite'); new DatabaseSync(process.argv[1]).exec('PRAGMA user_version')";
  const { stderr } = spawnSync(process.execPath, ['-e', script, file], { cwd: root, encoding: 'utf8' });
  return stderr.includes('SQLITE_BUSY');
};

const npm = (...args) => {
  // Where only the path of Node is known, as in a systemd unit, its npm still has to be found.
  const env = { ...process.env, PATH: `${dirname(process.execPath)}${delimiter}${process.env.PATH}` };
  const options = { cwd: fresh, env, encoding: 'utf8', shell: process.platform === 'win32' };
  const { status, signal, error, stdout, stderr } = spawnSync('npm', args, options);
  const ended = signal && `${signal} ended npm.`;
  return { status, output: [error?.message, ended, stdout, stderr].filter(Boolean).join('\n') };
};

const installFailure = (output) => {
  if (/ENOSPC/.test(output))
    return 'The disk is full: installing the packages needs about 1.5 GB, beside those of the release before.';
  if (/node-gyp|gyp ERR|EBADPLATFORM/.test(output)) {
    return 'The database package brings no part that fits this system: it takes Linux with glibc 2.31 or musl, macOS or Windows, each on x64 or arm64.';
  }
  if (/ENOTFOUND|ECONNREFUSED|ETIMEDOUT|EAI_AGAIN/.test(output)) {
    return existsSync(packages)
      ? 'This release needs other packages, and the package registry cannot be reached; the old ones are as they were, so the release before still starts.'
      : 'The package registry cannot be reached; the first start needs a connection.';
  }
  return `Installing the packages failed:\n${output.trim()}`;
};
