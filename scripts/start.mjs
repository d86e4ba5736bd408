// `npm start`: installs what is missing, builds what changed, then runs the server.
import { createServer } from 'node:net';
import { resolve } from 'node:path';
import { buildWebApp } from './build.mjs';
import { installPackages, isDatabaseInUse, readEnvironment, stop } from './setup.mjs';

const parent = process.ppid;
readEnvironment();
const { PORT, HOST, DATA_DIR } = process.env;
const [port, folder] = [Number(PORT || 3000), DATA_DIR || 'data'];

const isPortTaken = () =>
  new Promise((done) => {
    const server = createServer();
    server.once('error', ({ code }) => done(code === 'EADDRINUSE'));
    server.listen(port, HOST || '127.0.0.1', () => server.close(() => done(false)));
  }).catch(() => false); // A port that cannot be one is explained below, with the other settings.

// Before anything changes: a server that runs already needs its packages.
if (await isPortTaken()) stop(`Port ${port} is taken: stop the program that uses it, or choose another with PORT.`);
if (isDatabaseInUse(resolve(folder, 'ovanto.sqlite'))) stop(`Another server is running on the data folder ${folder}.`);

installPackages();
const { register } = await import('tsx/esm/api');
register();
const { settingsOrEnd } = await import('../backend/settings.ts');
settingsOrEnd();
buildWebApp();
await import('../backend/start.ts');

// Whoever ends npm ends the shell between it and this process, which does not hear of it.
if (process.env.npm_lifecycle_event === 'start') {
  const watch = setInterval(() => {
    if (process.ppid === parent) return;
    clearInterval(watch);
    process.kill(process.pid, 'SIGTERM');
  }, 500);
}
