import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setLogLevel } from 'firebase/app';
import { suites } from './all';
import { createConnect } from './client';
import { startSuiteServer } from './server';

// The SDK warns of every connection that a restart cuts.
setLogLevel('error');

const folder = mkdtempSync(join(tmpdir(), 'suite-'));
const server = await startSuiteServer(folder);
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

for (const [name, run] of suites(createConnect(server), server)) test(name, run, 60_000);
