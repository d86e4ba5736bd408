// `npm run seed`: fills a demo company into the data folder and prints who can sign in.
import { prepare, stop } from './setup.mjs';

prepare();
if (process.env.EXPO_PUBLIC_FIREBASE_CONFIG || process.env.GOOGLE_APPLICATION_CREDENTIALS) {
  stop('The settings name a real Firebase project; the demo company is only for the server on this machine.');
}
const { register } = await import('tsx/esm/api');
register();
await import('../backend/seed/start.ts');
