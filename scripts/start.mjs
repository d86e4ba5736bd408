// `npm start`: installs what is missing, builds what changed, then runs everything in this one process.
import { buildWebApp } from './build.mjs';
import { prepare } from './setup.mjs';

prepare();
buildWebApp();
const { register } = await import('tsx/esm/api');
register();
await import('../backend/start.ts');
