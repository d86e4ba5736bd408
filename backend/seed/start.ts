import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { explainFailure } from '../embeddedFirebase/failures';
import { createFunctionsHost } from '../embeddedFirebase/functions/host';
import { startBackend } from '../embeddedFirebase/server';
import { settingsOrEnd } from '../settings';
import { members, OWNER, PASSWORD, pending } from './people';

const { DATA_DIR: folder, WEB_URL: webUrl, PORT } = settingsOrEnd();

/** Fills the data folder by way of a server of its own, whose functions work out the rest. */
async function fill(): Promise<void> {
  const read = (path: string) => readFileSync(join(import.meta.dirname, '../..', path), 'utf8');
  let host: ReturnType<typeof createFunctionsHost> | undefined;
  const backend = await startBackend({
    folder,
    host: '127.0.0.1',
    port: 0,
    webUrl,
    project: 'ovanto',
    rules: {
      database: read('backend/rules/database.rules.json'),
      firestore: read('backend/rules/firestore.rules'),
      storage: read('backend/rules/storage.rules'),
    },
    createFunctions: (services) =>
      (host = createFunctionsHost({
        ...services,
        load: () => import('../functions'),
        firebaseJson: read('firebase.json'),
      })),
    sendMail: () => {},
    onFailure: end,
  });
  const { seed } = await import('./seed');
  await seed();
  await host?.idle();
  await backend.stop();
}

function end(error: unknown): never {
  console.error(explainFailure(error, { port: PORT, folder }) ?? error);
  process.exit(1);
}

function describe(): string {
  const line = (name: string, email: string, note = '') => `  ${email.padEnd(24)}${name}${note}`;
  return [
    `The demo company "Northside Roofing" is ready. Everybody's password is ${PASSWORD}.`,
    '',
    line(OWNER.name, OWNER.email, ', owner'),
    ...members.map(({ employee, email }) => line(employee.name, email, employee.isAdmin ? ', admin' : '')),
    '',
    `Sign up with another address, open ${webUrl}/join-company-pin and join with one of these PINs:`,
    ...pending.map(({ pin, name }) => `  ${pin.padEnd(24)}${name}`),
    '',
    `Start the server with npm start and open ${webUrl}`,
  ].join('\n');
}

fill().then(() => {
  console.log(describe());
  process.exit(0);
}, end);
