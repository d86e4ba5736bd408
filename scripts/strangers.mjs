// `npm run strangers`: tells who has stored something without belonging to a company at work, and removes it.
import { resolve } from 'node:path';
import { isDatabaseInUse, prepare, stop } from './setup.mjs';

prepare();
const folder = process.env.DATA_DIR || 'data';
if (isDatabaseInUse(resolve(folder, 'ovanto.sqlite'))) {
  stop(`A server is running on the data folder ${folder}: stop it first, and start it again afterwards.`);
}
const { register } = await import('tsx/esm/api');
register();
await import('../backend/strangers.ts');
