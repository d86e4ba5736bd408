import { execFile } from 'node:child_process';
import { copyFileSync, mkdirSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { promisify } from 'node:util';

const root = mkdtempSync(join(tmpdir(), 'packages-'));
afterAll(() => rmSync(root, { recursive: true }));
const run = promisify(execFile);

function write(path: string, content: object): void {
  mkdirSync(dirname(join(root, path)), { recursive: true });
  writeFileSync(join(root, path), JSON.stringify(content));
}

/** What a start says when it cannot go on, and the release of the package that is there then. */
async function install(port: number): Promise<[string, string]> {
  const registry = { npm_config_registry: `http://127.0.0.1:${port}`, npm_config_fetch_retries: '0' };
  const env = { ...process.env, ...registry, npm_config_cache: join(root, 'cache') };
  const script = "import('./scripts/setup.mjs').then(({ installPackages }) => installPackages())";
  const said = await run(process.execPath, ['-e', script], { cwd: root, env }).then(
    () => '',
    ({ stderr }) => stderr,
  );
  return [said, JSON.parse(readFileSync(join(root, 'node_modules/tool/package.json'), 'utf8')).version];
}

test('the packages of the release before stay until the new ones are there', async () => {
  const lock = (version: string) => ({ lockfileVersion: 3, packages: { '': {}, 'node_modules/tool': { version } } });
  write('package.json', { dependencies: { tool: '2.0.0' } });
  write('package-lock.json', lock('2.0.0'));
  write('node_modules/.package-lock.json', lock('1.0.0'));
  write('node_modules/tool/package.json', { name: 'tool', version: '1.0.0' });
  write('next/package.json', { name: 'tool', version: '2.0.0' });
  mkdirSync(join(root, 'scripts'));
  copyFileSync(join(import.meta.dirname, 'setup.mjs'), join(root, 'scripts/setup.mjs'));
  await run('npm', ['pack', './next'], { cwd: root });

  const registry = createServer((_, answer) => void answer.end(readFileSync(join(root, 'tool-2.0.0.tgz'))));
  await new Promise<void>((done) => void registry.listen(0, '127.0.0.1', done));
  const { port } = registry.address() as AddressInfo;
  const unreachable = [expect.stringContaining('registry cannot be reached'), '1.0.0'];
  await new Promise((done) => registry.close(done));
  expect(await install(port)).toEqual(unreachable);

  // The machine went down just when they changed places.
  mkdirSync(join(root, '.cache/packages'), { recursive: true });
  renameSync(join(root, 'node_modules'), join(root, '.cache/packages/old'));
  expect(await install(port)).toEqual(unreachable);

  await new Promise<void>((done) => void registry.listen(port, '127.0.0.1', done));
  const starts = await Promise.all([install(port), install(port)]);
  expect(starts).toEqual([
    ['', '2.0.0'],
    ['', '2.0.0'],
  ]);
  registry.close();
});
