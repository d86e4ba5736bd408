import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setLogLevel } from 'firebase/app';
import { doc, setDoc } from 'firebase/firestore';
import { vi } from 'vitest';
import { createConnect } from '../suite/client';
import { firestoreSuite } from '../suite/firestore.suite';
import { startSuiteServer } from '../suite/server';
import { slowLine } from '../../../e2e/slowLine';
import { NodeXhr } from './testing/xhr';

// Phones use a build of their own, whose only need of the phone is XMLHttpRequest.
vi.mock('firebase/firestore', () => vi.importActual('../../../node_modules/@firebase/firestore/dist/index.rn.js'));
vi.stubGlobal('XMLHttpRequest', NodeXhr);
setLogLevel('error');

const folder = mkdtempSync(join(tmpdir(), 'phones-'));
const server = await startSuiteServer(folder);
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

for (const [name, run] of firestoreSuite(createConnect({ port: server.port }), server)) test(name, run, 60_000);

test('a write gets through with a round trip of more than a second', async () => {
  const line = await slowLine(server.port, 550);
  const ann = await createConnect({ host: line.address, port: server.port })();
  await setDoc(doc(ann.firestore, `open/${ann.uid}/list/note`), { n: 1 });
  await ann.close();
  line.close();
});
