// Bundles the functions into dist-functions/, which `firebase deploy` uploads.
import { copyFileSync, existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { build } from 'vite';
import { root } from './setup.mjs';

const source = join(root, 'backend/functions');
const target = join(root, 'dist-functions');
const { dependencies } = JSON.parse(readFileSync(join(source, 'package.json'), 'utf8'));

await build({
  root,
  configFile: false,
  logLevel: 'warn',
  resolve: { tsconfigPaths: true },
  // Totals that were stored before a deployment are worked out anew.
  define: { 'process.env.BUNDLE_VERSION': JSON.stringify(new Date().toISOString()) },
  // The cloud installs what package.json names; everything else travels in the bundle.
  ssr: { noExternal: true, external: Object.keys(dependencies) },
  build: { ssr: join(source, 'index.ts'), outDir: target, emptyOutDir: true, target: 'node22' },
});
// Settings of the deployed functions, such as SMTP_URL, may stand in a file of their own.
for (const file of ['package.json', '.env']) {
  if (existsSync(join(source, file))) copyFileSync(join(source, file), join(target, file));
}
