// `npm test`: the checks, the tests and the browser journeys, then one line with the count.
import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildWebApp } from './build.mjs';
import { ensureChromium } from './chromium.mjs';
import { ensureSafari } from './safari.mjs';
import { prepare, root, stop } from './setup.mjs';

prepare();
process.env.CHROMIUM =
  ensureChromium() ??
  stop('The browser journeys need Chromium: install it (Debian: apt install chromium) or name it in CHROMIUM.');
process.env.SAFARI = ensureSafari() ? 'yes' : '';
if (!process.env.SAFARI) console.log("Left out: the journeys in Safari's engine, which this machine does not have.");
buildWebApp();

const reports = mkdtempSync(join(tmpdir(), 'ovanto-test-'));
const bin = (name) => join(root, 'node_modules', '.bin', name);

const run = (command, args, { quiet = false, env = {} } = {}) =>
  new Promise((done) => {
    const child = spawn(command, args, {
      cwd: root,
      env: { ...process.env, ...env },
      stdio: ['ignore', quiet ? 'pipe' : 'inherit', quiet ? 'pipe' : 'inherit'],
      shell: process.platform === 'win32',
    });
    let output = '';
    child.stdout?.on('data', (text) => (output += text));
    child.stderr?.on('data', (text) => (output += text));
    child.on('close', (code) => done({ ok: code === 0, output }));
  });

const counts = { passed: 0, failed: 0 };
const count = (ok) => (ok ? counts.passed++ : counts.failed++);

const checks = [
  ['types', 'tsc', ['--noEmit']],
  ['lint', 'oxlint', []],
  ['format', 'oxfmt', ['--check']],
  ['dead code', 'knip', ['--no-progress']],
];
const results = await Promise.all(checks.map(([, tool, args]) => run(bin(tool), args, { quiet: true })));
results.forEach(({ ok, output }, i) => {
  console.log(`${ok ? '✓' : '✗'} ${checks[i][0]}`);
  if (!ok) console.log(output.trim());
  count(ok);
});

/** Both runners write the same form of report. A runner that breaks before it writes one has failed once. */
const suite = async (command, args, name, env) => {
  const file = join(reports, name);
  const { ok } = await run(command, [...args, `--outputFile=${file}`], { env });
  try {
    const report = JSON.parse(readFileSync(file, 'utf8'));
    counts.passed += report.numPassedTests;
    counts.failed += report.numFailedTests || (ok ? 0 : 1);
  } catch {
    counts.failed++;
  }
};

await suite(bin('vitest'), ['run', '--reporter=default', '--reporter=json'], 'vitest.json');
await suite(bin('jest'), ['--json', '--forceExit', '--passWithNoTests'], 'jest.json', { NODE_ENV: 'test' });

rmSync(reports, { recursive: true, force: true });
console.log(`${counts.passed} passed, ${counts.failed} failed`);
process.exit(counts.failed ? 1 : 0);
