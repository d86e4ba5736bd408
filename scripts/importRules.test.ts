import { spawnSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';

const root = join(import.meta.dirname, '..');

const cases: [file: string, source: string, fault?: string][] = [
  ['features/jobs/editor/A.tsx', '@/features/tasks/views'],
  ['features/calendar/grid/B.tsx', '@/features/workdays'],
  ['features/jobs/screens/C.tsx', '@/features/timesheets/views'],
  ['features/tasks/editor/D.tsx', '@/features/jobs/views', 'jobs comes after tasks'],
  ['features/tasks/operations/e.ts', '@/features/workdays', 'workdays comes after tasks'],
  ['features/jobs/index.ts', './editor/A', 'The data layer does not import views'],
  ['features/jobs/views.ts', './screens/C', 'The views layer does not import screens'],
  ['features/jobs/editor/F.tsx', '../../tasks/editor/D', 'Features meet through'],
  ['components/buttons/G.tsx', '../text/Text'],
  ['components/text/H.tsx', '@/components/buttons/G', 'buttons comes after text'],
];

test('the linter refuses imports against the layers and the order', () => {
  const folder = mkdtempSync(join(tmpdir(), 'ovanto-lint-'));
  for (const [file, source] of cases) {
    const path = join(folder, 'src', file);
    mkdirSync(dirname(path), { recursive: true });
    writeFileSync(path, `export * from '${source}';\n`);
  }
  const args = ['--config', join(root, '.oxlintrc.json'), '--format', 'unix', folder];
  const { stdout } = spawnSync(join(root, 'node_modules/.bin/oxlint'), args, { encoding: 'utf8' });
  rmSync(folder, { recursive: true });

  for (const [file, , fault] of cases) {
    const report = stdout.split('\n').find((line) => line.includes(`src/${file}:`));
    expect(report).toEqual(fault && expect.stringContaining(fault));
  }
});
