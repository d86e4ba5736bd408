import { defineConfig, mergeConfig } from 'vite';
import appConfig from '../vite.config.mjs';

export default defineConfig((env) =>
  mergeConfig(appConfig(env), {
    root: import.meta.dirname,
    cacheDir: '../node_modules/.vite-gallery',
    resolve: { alias: [{ find: /^@\//, replacement: `${import.meta.dirname}/../src/` }] },
    server: { port: 5180, fs: { allow: ['..'] } },
  }),
);
