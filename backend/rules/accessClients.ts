import { signInWithEmailAndPassword } from 'firebase/auth';
import * as database from 'firebase/database';
import * as firestore from 'firebase/firestore';
import { httpsCallable } from 'firebase/functions';
import { openServices } from '../embeddedFirebase/suite/client';
import { startTestServer } from '../functions/shared/testServer';
import { documents, people, type Person, records, type Request, requestOf } from './accessFixture';

const PASSWORD = 'correct horse';
type Services = ReturnType<typeof openServices>;

/** The people and records of the fixture on a real server, each person with the official SDK. */
export async function startClients() {
  // Without the triggers, which would answer what the people change.
  const server = await startTestServer(() => import('../functions/companies/inviteLinks'));
  const admin = await import('../functions/shared/firebase');
  const { syncCompany } = await import('../functions/companies/membership');
  await admin.database.ref().set(records);
  const isMirror = (path: string) => path.startsWith('CompanyMembers/');
  for (const [path, fields] of Object.entries(documents))
    if (!isMirror(path)) await admin.firestore.doc(path).set(fields);
  await syncCompany('boss');

  const clients = new Map<string, Services>();
  for (const [letter, uid] of Object.entries(people)) {
    const email = `${uid}@example.com`;
    await admin.accounts.createUser({ uid, email, password: PASSWORD });
    if (letter === 'D') await admin.accounts.setCustomUserClaims(uid, { developer: true });
    const client = openServices({ port: Number(new URL(server.url).port), firestorePort: server.firestorePort }, uid);
    await signInWithEmailAndPassword(client.auth, email, PASSWORD);
    clients.set(letter, client);
  }

  const clientOf = (person: Person): Services => {
    const client = clients.get(person);
    if (!client) throw new Error(`${person} is not signed in.`);
    return client;
  };

  /** What a person was allowed to change is put back. */
  async function restore(request: Request): Promise<void> {
    if (request.kind === 'write') {
      const paths = Object.keys(request.changes);
      await admin.database.ref().update(Object.fromEntries(paths.map((path) => [path, valueAt(path)])));
    }
    if (request.kind !== 'commit') return;
    for (const path of Object.keys(request.writes)) {
      const fields = documents[path];
      await (fields ? admin.firestore.doc(path).set(fields) : admin.firestore.doc(path).delete());
    }
  }

  return {
    async allowed(person: Person, generic: Request): Promise<boolean> {
      const request = requestOf(person, generic);
      const isAllowed = await succeeds(send(clientOf(person), request));
      if (isAllowed) await restore(request);
      return isAllowed;
    },
    calls: (person: Person, name: string) => succeeds(httpsCallable(clientOf(person).functions, name)('boss')),
    /** What the server has worked out for the rules of Firestore. */
    async mirror(): Promise<Record<string, unknown>> {
      const { docs } = await admin.firestore.collection('CompanyMembers/boss/Members').get();
      return Object.fromEntries(docs.map((document) => [document.ref.path, document.data()]));
    },
    async stop() {
      await Promise.all([...clients.values()].map(({ close }) => close()));
      await server.stop();
    },
  };
}

/** Only a refusal counts as no: anything else is a fault of the request. */
async function succeeds(answer: Promise<unknown>): Promise<boolean> {
  try {
    await answer;
    return true;
  } catch (error) {
    if (/permission[ _-]denied|insufficient permissions/i.test(String(error))) return false;
    throw error;
  }
}

function valueAt(path: string): unknown {
  return path
    .split('/')
    .reduce<unknown>((value, name) => new Map(Object.entries(value ?? {})).get(name) ?? null, records);
}

async function send(client: Services, request: Request): Promise<unknown> {
  switch (request.kind) {
    case 'read': {
      const { i, sp, ep, l } = request.query ?? {};
      const bound = (value: typeof sp) => (typeof value === 'string' ? value : null);
      const constraints = [
        ...(i ? [database.orderByChild(i)] : []),
        ...(sp === undefined ? [] : [database.startAt(bound(sp))]),
        ...(ep === undefined ? [] : [database.endAt(bound(ep))]),
        ...(l ? [database.limitToFirst(l)] : []),
      ];
      return database.get(database.query(database.ref(client.database, request.path), ...constraints));
    }
    case 'write':
      return database.update(database.ref(client.database), request.changes);
    case 'get':
      return firestore.getDocFromServer(firestore.doc(client.firestore, request.path));
    case 'list': {
      const filters = request.filters.map(([field, op, value]) =>
        firestore.where(field, op === 'EQUAL' ? '==' : 'array-contains', value),
      );
      return firestore.getDocsFromServer(
        firestore.query(firestore.collection(client.firestore, request.collection), ...filters),
      );
    }
    case 'commit': {
      const batch = firestore.writeBatch(client.firestore);
      for (const [path, fields] of Object.entries(request.writes)) {
        const document = firestore.doc(client.firestore, path);
        if (fields) batch.set(document, fields, { mergeFields: Object.keys(fields) });
        else batch.delete(document);
      }
      return batch.commit();
    }
    case 'object':
      throw new Error('Files have no case here.');
  }
}
