import type { ActionMail } from '../auth';
import { createFunctionsHost } from '../functions/host';
import { startBackend, type Backend } from '../server';
import { PROJECT } from './client';
import { databaseRules, firestoreRules, storageRules } from './rules';
import type { Server } from './types';
import { pause } from './expect';
import { freePort } from './freePort';

export interface SuiteServer extends Server {
  readonly port: number;
  readonly firestorePort: number;
  stop(): Promise<void>;
}

/** The whole backend on a free port, with the rules and functions of the suite. */
export async function startSuiteServer(
  folder: string,
  options: { port?: number; firestorePort?: number; webUrl?: string; origins?: string[]; room?: number } = {},
): Promise<SuiteServer> {
  const mails: ActionMail[] = [];
  const port = options.port || (await freePort());
  const firestorePort = options.firestorePort || (await freePort());
  const start = (): Promise<Backend> =>
    startBackend({
      folder,
      host: '127.0.0.1',
      port,
      firestorePort,
      webUrl: options.webUrl ?? `http://localhost:${port}`,
      origins: options.origins,
      room: options.room,
      project: PROJECT,
      rules: { database: databaseRules, firestore: firestoreRules, storage: storageRules },
      website: `${folder}/website`,
      createFunctions: (services) =>
        createFunctionsHost({ ...services, load: () => import('./functions'), firebaseJson: '{}' }),
      sendMail: (mail) => void mails.push(mail),
      onFailure: (error) => {
        throw error;
      },
    });

  let backend = await start();
  return {
    port,
    firestorePort,
    stop: () => backend.stop(),
    async restart() {
      await backend.stop();
      await pause(500);
      backend = await start();
    },
    async mailedCode(kind, email) {
      const mail = mails.findLast((one) => one.kind === kind && one.to === email);
      if (!mail) throw new Error(`No ${kind} mail went to ${email}.`);
      return mail.code;
    },
  };
}
