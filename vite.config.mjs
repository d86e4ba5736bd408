import { existsSync, readFileSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants } from 'node:zlib';
import { transformAsync } from '@babel/core';
import react from '@vitejs/plugin-react';
import { defineConfig, loadEnv } from 'vite';

const release = JSON.parse(readFileSync(new URL('version.json', import.meta.url), 'utf8'));
const links = JSON.parse(readFileSync(new URL('scripts/native/links.json', import.meta.url), 'utf8'));
const settings = readFileSync(new URL('src/settings.ts', import.meta.url), 'utf8').match(/EXPO_PUBLIC_\w+/g);

export const rolldownOptions = {
  // React Native packages ship JSX in .js files and import types as if they were values.
  moduleTypes: { '.js': 'jsx', '.ts': 'ts', '.tsx': 'tsx' },
  shimMissingExports: true,
};
// Who imports one thing from a feature's index.ts does not load the rest with it.
const treeshake = { moduleSideEffects: [{ test: /\/src\/(features|domain|store\/selectors)/, sideEffects: false }] };
export const extensions = ['.web.tsx', '.web.ts', '.web.mjs', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'];

/** Reanimated's hooks need the worklets Babel plugin in every file that calls them. */
const worklets = () => ({
  name: 'worklets',
  enforce: 'pre',
  transform: {
    filter: {
      id: { include: /\.[jt]sx?$/, exclude: /node_modules\/react-native-(reanimated|worklets)\// },
      code: /react-native-(reanimated|gesture-handler)|'worklet'/,
    },
    handler: (code, id) =>
      transformAsync(code, {
        filename: id,
        babelrc: false,
        configFile: false,
        sourceMaps: true,
        parserOpts: { plugins: ['jsx', ...(/\.tsx?$/.test(id) ? ['typescript'] : [])] },
        plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]],
      }).then(({ code, map }) => ({ code, map })),
  },
});

const views = new URL('node_modules/react-native-web/dist/exports/', import.meta.url);
const named = /import\s*\{([^}]*)\}\s*from\s*['"]react-native['"];?/g;

/** Imports each view of the toolkit from its own file: else the first page loads all that any page uses. */
const singleViews = () => ({
  name: 'single-views',
  apply: 'build',
  enforce: 'post',
  transform: {
    filter: { code: /['"]react-native['"]/ },
    handler: (code) => ({
      code: code.replace(named, (statement, names) => {
        const specifiers = names
          .split(',')
          .map((name) => name.trim())
          .filter(Boolean);
        const isSingle = (specifier) => existsSync(new URL(`${specifier.split(' ')[0]}/index.js`, views));
        const rest = specifiers.filter((specifier) => !isSingle(specifier));
        return [
          ...specifiers.filter(isSingle).map((specifier) => {
            const [name, , local = name] = specifier.split(/\s+/);
            return `import ${local} from 'react-native-web/dist/exports/${name}';`;
          }),
          ...(rest.length ? [`import { ${rest.join(', ')} } from 'react-native';`] : []),
        ].join(' ');
      }),
      map: null,
    }),
  },
});

/** Expo's players extend a global class, and the import that would install it is dropped as unused. */
const expoGlobal = () => ({
  name: 'expo-global',
  apply: 'build',
  transform: {
    filter: { code: /extends globalThis\.expo\./ },
    handler: (code) => ({
      code: `import { installExpoGlobalPolyfill as installGlobal } from 'expo-modules-core/src/polyfill/dangerous-internal'; installGlobal(); ${code}`,
      map: null,
    }),
  },
});

/** Leaves out a package that another imports for a feature which the app does not use. */
const without = (name, exports) => ({
  name: `without-${name}`,
  apply: 'build',
  enforce: 'pre',
  load: { filter: { id: new RegExp(`/node_modules/${name}/`) }, handler: () => exports },
});
const unusedPackages = [
  // The regular expressions of Firestore's pipelines.
  without('re2js', 'export const RE2JS = {};'),
  // The gesture handler's legacy implementation.
  without('react-native-gesture-handler/lib/module/web_hammer', 'export default {};'),
];

const buildId = Date.now().toString(36);
const output = {
  // Split by who else uses it, what people see first is some 200 files: they compress badly, and each costs a round trip.
  codeSplitting: {
    groups: [
      // What every page starts with, and the sign-in page.
      { name: 'start', tags: ['$initial'] },
      { name: 'signedIn', test: /signedInViews\.ts$/ },
    ],
  },
  // By this name `public/sw.js` finds the list of all parts.
  entryFileNames: `assets/index-${buildId}.js`,
};

/** Running pages compare it with themselves when a part of them is gone. */
const buildIdentity = () => ({
  name: 'build-identity',
  generateBundle(_, bundle) {
    const emit = (fileName, content) => this.emitFile({ type: 'asset', fileName, source: JSON.stringify(content) });
    emit('meta.json', { ...release, id: buildId });
    const parts = Object.keys(bundle).filter((name) => name.startsWith('assets/'));
    emit(
      `assets/parts-${buildId}.json`,
      parts.map((name) => `/${name}`),
    );
  },
});

/** Compresses the parts ahead: the server would do so while somebody waits for them. */
const compressed = {
  name: 'compressed',
  writeBundle: ({ dir }, bundle) =>
    Promise.all(
      Object.keys(bundle)
        .filter((name) => /\.(js|ttf)$/.test(name))
        .map(async (name) => {
          const data = await promisify(brotliCompress)(await readFile(join(dir, name)), brotli);
          await writeFile(join(dir, `${name}.br`), data);
        }),
    ),
};
const brotli = { params: { [constants.BROTLI_PARAM_QUALITY]: 10 } };

/** Phones open links of this site in the app only when the site names the app. */
const namesPhoneApps = ({ EXPO_PUBLIC_APPLE_TEAM_ID: team, EXPO_PUBLIC_ANDROID_CERTIFICATES: certificates }) => ({
  name: 'names-phone-apps',
  generateBundle() {
    const name = (file, content) =>
      this.emitFile({ type: 'asset', fileName: `.well-known/${file}`, source: JSON.stringify(content) });
    if (team) {
      const components = links.paths.map((path) => ({ '/': path }));
      name('apple-app-site-association', {
        applinks: { details: [{ appIDs: [`${team}.${links.appId}`], components }] },
      });
    }
    if (certificates) {
      const target = {
        namespace: 'android_app',
        package_name: links.appId,
        sha256_cert_fingerprints: certificates.split(','),
      };
      name('assetlinks.json', [{ relation: ['delegate_permission/common.handle_all_urls'], target }]);
    }
  },
});

export default defineConfig(({ mode }) => {
  const env = loadEnv(mode, import.meta.dirname, 'EXPO_PUBLIC_');
  return {
    plugins: [
      worklets(),
      react(),
      singleViews(),
      expoGlobal(),
      unusedPackages,
      buildIdentity(),
      compressed,
      namesPhoneApps(env),
    ],
    resolve: { extensions, tsconfigPaths: true, alias: [{ find: /^react-native$/, replacement: 'react-native-web' }] },
    define: {
      __DEV__: String(mode !== 'production'),
      global: 'globalThis',
      'process.env.EXPO_OS': '"web"',
      'process.env.BUILD_ID': JSON.stringify(buildId),
      'process.env.APP_MANIFEST': JSON.stringify(JSON.stringify({ name: 'Ovanto', version: release.version })),
      // Phone builds replace the same names through babel-preset-expo.
      ...Object.fromEntries(settings.map((name) => [`process.env.${name}`, JSON.stringify(env[name] ?? '')])),
    },
    build: {
      rolldownOptions: { ...rolldownOptions, treeshake, output, experimental: { lazyBarrel: true } },
      chunkSizeWarningLimit: 4000,
    },
    optimizeDeps: { rolldownOptions: { ...rolldownOptions, plugins: [expoGlobal()], resolve: { extensions } } },
  };
});
