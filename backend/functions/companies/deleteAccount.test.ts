/*
 * Runs account deletion against one test server that the tests share, through the same calls and
 * client writes an app would make. The first test plants data in two companies, deletes a member
 * and then the owner, and after each searches a text dump of the databases and file names for what
 * must be gone or kept. The second compares the names found in the sources and rules with the
 * lists that the deletion works through. The last two cover a founding during a running deletion
 * and a sign-in that is too old.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { signInWithEmailAndPassword } from 'firebase/auth';
import { ref, set, update } from 'firebase/database';
import { doc, getDocs, collection, setDoc } from 'firebase/firestore';
import { getDownloadURL, ref as fileRef, uploadBytes } from 'firebase/storage';
import { vi } from 'vitest';
import { startTestServer } from '../shared/testServer';
import { call, found, join, read } from './testCompany';

const server = await startTestServer();
afterAll(server.stop);

/** Everything that the databases and the file store hold, as text. */
async function everything(): Promise<string> {
  // Loaded on the call, which comes after the server at the top has started.
  const { database, firestore } = await import('../shared/firebase');
  const { getStorage } = await import('firebase-admin/storage');
  const documents: unknown[] = [];
  const visit = async (parent: Pick<typeof firestore, 'listCollections'>): Promise<void> => {
    for (const found of await parent.listCollections()) {
      // listDocuments also yields documents that do not exist but have collections below them, so
      // nothing under a deleted parent escapes the search. Their data is undefined, which the text
      // shows as null.
      for (const document of await found.listDocuments()) {
        documents.push(document.path, (await document.get()).data());
        await visit(document);
      }
    }
  };
  await visit(firestore);
  const [files] = await getStorage().bucket().getFiles();
  // Limits stays out of the text, so whatever it holds cannot decide an assertion.
  const { Limits: _, ...records } = (await database.ref().get()).val();
  return JSON.stringify([records, documents, files.map(({ name }) => name)]);
}

/**
 * photo('a') is 'Media/', 36 times the letter a, then '-1772611200000'. Different letters keep one
 * name from being found inside another.
 */
const photo = (letter: string) => `Media/${letter.repeat(36)}-1772611200000`;

test("an owner's account takes the company along, a member's leaves the hours", async () => {
  const { owner, pin } = await found(server.connect);
  const ann = await join(server.connect, owner);
  const other = await found(server.connect);
  // From here on the rules of Firestore know her too.
  await server.idle();

  // Uploads three bytes as Ann unless another person is given. The uploader goes into the
  // metadata, and whose file it is decides later whether it may go with the company.
  const upload = async (name: string, { storage, uid: uploader } = ann) => {
    const details = { contentType: 'image/png', customMetadata: { uploader } };
    return getDownloadURL((await uploadBytes(fileRef(storage, name), new Uint8Array(3), details)).ref);
  };
  // Names photo a, which is Ann's, and photo c, which belongs to the owner of the other company.
  // Photo b is uploaded below but no record names it.
  const day = {
    id: 'd',
    employeeID: ann.uid,
    queryDate: '2026-03-05',
    clockInPhoto: { url: await upload(photo('a')) },
    // Somebody else's, of which she knows the address.
    clockOutPhoto: { url: await upload(photo('c'), other.owner) },
  };
  await upload(photo('b'));
  await upload(`CompanyFiles/${pin}/folder/file-1`);
  // A refusal of Ann's write is swallowed. The owner writes the same two paths next, so the rest
  // of the test does not depend on her rights.
  await update(ref(ann.database), {
    [`WorkDaysMaster/${pin}/d`]: day,
    [`Jobs/${pin}/j`]: { id: 'j', name: 'Roof' },
  }).catch(() => undefined);
  await update(ref(owner.database), { [`WorkDaysMaster/${pin}/d`]: day, [`Jobs/${pin}/j`]: { id: 'j', name: 'Roof' } });
  const chat = `Chats/${pin}/Chat/chat-c`;
  await setDoc(doc(ann.firestore, chat), { users: [ann.uid, pin] });
  await setDoc(doc(ann.firestore, `${chat}/Messages/m`), {
    id: 'm',
    chatId: 'chat-c',
    createdAt: 1,
    messageType: 'text',
    senderId: ann.uid,
  });
  await setDoc(doc(owner.firestore, `CompanyEmailInvites/${pin}`), { emails: ['x@people.test'] });
  await setDoc(doc(ann.firestore, `UserSettings/${ann.uid}`), { tips: true });
  await set(ref(ann.database, `DeviceTokens/${ann.uid}/phone`), 'push-key');

  // Whatever this call stores with her address has to be gone when the dump is searched for
  // ann.email.
  await call(ann, 'createEmailLink', { email: ann.email, action: 'reset-password' });

  expect(await call(ann, 'deleteAccount')).toBeNull();
  await server.idle();
  expect(await read(owner, `CompaniesUsers/${pin}/${ann.uid}`)).toMatchObject({ name: 'Ann', deleted: true });
  // The owner cannot bring the entry back by clearing the mark, since the rules refuse it.
  const hire = update(ref(owner.database, `CompaniesUsers/${pin}/${ann.uid}`), { deleted: null });
  await expect(hire).rejects.toThrow(/permission/i);
  expect(await read(owner, `WorkDaysMaster/${pin}/d`)).toMatchObject({ id: 'd' });
  const rest = await everything();
  for (const gone of [ann.email, 'UserSettings', 'push-key']) expect(rest).not.toContain(gone);
  await expect(signInWithEmailAndPassword(ann.auth, ann.email, ann.password)).rejects.toThrow('user-not-found');

  // Bob joins after Ann has left, so the company has a current member when it closes.
  const bob = await join(server.connect, owner);
  expect(await call(owner, 'deleteAccount')).toBeNull();
  // Read before the server is idle: closeCompany itself ends the membership, and the queue only
  // removes the data.
  expect(await read(bob, `UsersCompanies/${bob.uid}`)).toBeNull();
  await expect(getDocs(collection(bob.firestore, `CompanyClients/${pin}/Clients`))).rejects.toThrow();
  await server.idle();
  const left = await everything();
  for (const gone of [pin, photo('a')]) expect(left).not.toContain(gone);
  // The other company stays, and so do photo b, which no record named, and photo c, whose uploader
  // was never in this company.
  for (const kept of [other.pin, photo('b'), photo('c')]) expect(left).toContain(kept);
});

/** Each of a person, and the queue of deletions itself. */
const OTHERS = ['Deletions', 'PendingEmployees', 'UsersCompanies'];

test('whatever is filed by company goes with it', async () => {
  const { DOCUMENTS, TREES } = await import('./deletion');
  const root = `${import.meta.dirname}/../..`;
  const readSource = (file: string) => readFileSync(`${root}/${file}`, 'utf8');
  const { rules }: { rules: Record<string, object> } = JSON.parse(readSource('rules/database.rules.json'));
  // Keeps the top-level names whose rules have a $pin level directly below them.
  const ruled = Object.keys(rules).filter((name) => '$pin' in rules[name]!);
  const sources = readdirSync(`${root}/functions`, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .map((file) => readSource(`functions/${file}`));
  // As in `Jobs/${pin}/…`, '/Jobs/{pin}/{id}' and "match /Chats/{pin}".
  const place = /[`' ]\/?([A-Z]\w+)\/\$?\{[\w.]*[pP]in\}/g;
  // The first group of the pattern is the name before the PIN: `Jobs/${pin}/j` gives Jobs, and
  // '/Deletions/{pin}' gives Deletions.
  const named = [...sources, readSource('rules/firestore.rules')].flatMap((text) =>
    [...text.matchAll(place)].map(([, name = '']) => name),
  );
  const filed = new Set([...ruled, ...named]);
  // Fails in both directions: for a new place that no list has, and for a listed name that neither
  // the rules nor the sources use. A name in two lists fails as well, because the found names are
  // a set and the lists are not.
  expect([...filed].toSorted()).toEqual([...TREES, ...DOCUMENTS, ...OTHERS].toSorted());
});

test('a company that still goes takes nothing of the next one along', async () => {
  const { owner, pin, company } = await found(server.connect);
  // With 200 children a step, 3,000 roles take 15 rounds, which keeps the deletion busy while the
  // next call arrives.
  const roles = Object.fromEntries(Array.from({ length: 3_000 }, (_, i) => [`r${i}`, { id: `r${i}` }]));
  await (await import('../shared/firebase')).database.ref(`Roles/${pin}`).set(roles);
  // As when the deletion of the account breaks off after this.
  await (await import('./deletion')).closeCompany(company);
  // The same company is refused while its old data is still going, and accepted once the server is
  // idle. Otherwise the running deletion would take the new records too.
  expect(await call(owner, 'addCompany', company)).toBe('still-deleting');
  await server.idle();
  expect(await call(owner, 'addCompany', company)).toBeNull();
});

test('needs a recent sign-in', async () => {
  const ann = await server.connect();
  // 400 seconds ahead is past the 300 that are allowed. Only Date is faked, so the timers that the
  // call may need keep running.
  vi.useFakeTimers({ now: Date.now() + 400_000, toFake: ['Date'] });
  const refusal = await call(ann, 'deleteAccount');
  // The real clock returns before the expectation, so a failing one does not leave the time
  // shifted.
  vi.useRealTimers();
  expect(refusal).toBe('recent-sign-in-needed');
});
