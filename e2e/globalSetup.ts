import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { seedDemo } from './system';

/** Fills the demo company once; each journey then starts from a copy of it. */
export default function setUpJourneys() {
  const folder = mkdtempSync(join(tmpdir(), 'ovanto-demo-'));
  seedDemo(folder);
  process.env.DEMO_DATA = folder;
  return () => rmSync(folder, { recursive: true });
}
