import {
  addDoc,
  and,
  arrayRemove,
  arrayUnion,
  average,
  collection,
  type CollectionReference,
  connectFirestoreEmulator,
  count,
  deleteDoc,
  deleteField,
  disableNetwork,
  doc,
  documentId,
  enableNetwork,
  endBefore,
  type Firestore,
  getAggregateFromServer,
  getDocFromServer,
  getDocs,
  getDocsFromServer,
  increment,
  initializeFirestore,
  limit,
  limitToLast,
  onSnapshot,
  or,
  orderBy,
  persistentLocalCache,
  type Query,
  query,
  type QueryConstraint,
  runTransaction,
  serverTimestamp,
  setDoc,
  startAfter,
  startAt,
  sum,
  terminate,
  Timestamp,
  updateDoc,
  where,
  writeBatch,
} from 'firebase/firestore';
import { equal, fails, pause, until } from './expect';
import type { Client, Suite } from './types';

/** A new collection that everybody who is signed in may use. */
const openList = ({ firestore, uid }: Client, name = 'list') => collection(firestore, `open/${uid}/${name}`);
const sameList = ({ firestore }: Client, { path }: CollectionReference) => collection(firestore, path);

const dataOf = async (firestore: Firestore, path: string) => (await getDocFromServer(doc(firestore, path))).data();
const idsOf = async (found: Query) => (await getDocsFromServer(found)).docs.map(({ id }) => id).join(' ');

export const firestoreSuite: Suite = (connect, server) => {
  const clients: Client[] = [];
  const connectForCase = async () => {
    const client = await connect();
    clients.push(client);
    return client;
  };
  // Browsers allow six connections to one server, and each of these clients holds up to two.
  const leave = () => Promise.all(clients.splice(0).map((client) => client.close()));
  return cases(connectForCase, server).map(([name, run]) => [name, () => run().finally(leave)]);
};

const cases: Suite = (connect, server) => [
  [
    'firestore: documents, merges and field changes',
    async () => {
      const [ann, bob] = await Promise.all([connect(), connect()]);
      const note = doc(openList(ann), 'note');
      const when = Timestamp.fromMillis(1_700_000_000_123);
      await setDoc(note, {
        n: 1,
        f: 1.5,
        when,
        none: null,
        map: { x: 1, y: 2 },
        list: [1, { a: 2 }],
        'dot.key': 'ü😀',
      });
      await setDoc(note, { map: { x: 5 }, now: serverTimestamp() }, { merge: true });
      await updateDoc(note, {
        n: increment(4),
        'map.y': deleteField(),
        list: arrayUnion({ a: 2 }, 3),
        f: increment(1),
      });
      await updateDoc(note, { list: arrayRemove(1) });
      const { now, ...stored } = (await dataOf(bob.firestore, note.path)) ?? {};
      const expected = { n: 5, f: 2.5, when, none: null, map: { x: 5 }, list: [{ a: 2 }, 3], 'dot.key': 'ü😀' };
      equal(stored, expected);
      equal(Math.abs(now.toMillis() - Date.now()) < 5000, true, 'the server sets the time');

      await fails(updateDoc(doc(openList(ann), 'nothing'), { n: 1 }), 'not-found');
      await fails(setDoc(note, { text: 'x'.repeat(1024 * 1024) }), 'invalid-argument');
      await deleteDoc(note);
      equal(await dataOf(bob.firestore, note.path), undefined);
    },
  ],
  [
    'firestore: a batch is written whole or not at all',
    async () => {
      const ann = await connect();
      const list = openList(ann);
      const batch = writeBatch(ann.firestore);
      for (let i = 0; i < 500; i++) batch.set(doc(list, `d${i}`), { i });
      await batch.commit();
      const broken = writeBatch(ann.firestore);
      broken.delete(doc(list, 'd1')).update(doc(list, 'nothing'), { i: 1 });
      await fails(broken.commit(), 'not-found');
      const totals = await getAggregateFromServer(list, { count: count(), sum: sum('i'), mean: average('i') });
      equal(totals.data(), { count: 500, sum: 124_750, mean: 249.5 });
    },
  ],
  [
    'firestore: queries',
    async () => {
      const ann = await connect();
      const list = openList(ann);
      const batch = writeBatch(ann.firestore);
      for (let i = 0; i < 12; i++) {
        batch.set(doc(list, `d${i}`), { i, group: i % 3, tags: [`t${i % 4}`, 'all'], ...(i % 2 && { odd: null }) });
      }
      await batch.commit();
      const cases: [expected: string, ...constraints: QueryConstraint[]][] = [
        ['d0 d1 d2', where('i', '<', 3)],
        ['d9 d6', where('group', '==', 0), orderBy('i', 'desc'), limit(2)],
        ['d4 d7', where('i', 'in', [7, 4, 99])],
        ['d2 d3', where('i', 'not-in', [0, 1]), limit(2)],
        ['d0 d2', where('i', '!=', 1), limit(2)],
        ['d10 d2 d6', where('tags', 'array-contains', 't2')],
        ['d0 d1 d4 d5', where('tags', 'array-contains-any', ['t0', 't1']), where('i', '<', 8), orderBy('i')],
        ['d1 d11', where('odd', '==', null), where('group', 'in', [1, 2]), limit(2)],
        ['d10 d11', orderBy('i'), limitToLast(2)],
        ['d5 d6 d7', orderBy('i'), startAt(5), endBefore(8)],
        ['d8 d9', orderBy(documentId()), startAfter('d7')],
      ];
      for (const [expected, ...constraints] of cases) equal(await idsOf(query(list, ...constraints)), expected);
      const either = query(
        list,
        or(where('i', '==', 2), and(where('i', '>', 3), where('group', '==', 0), where('i', '<', 8))),
      );
      equal(await idsOf(either), 'd2 d6');
      const page = await getDocs(query(list, orderBy('group'), limit(5)));
      equal(await idsOf(query(list, orderBy('group'), startAfter(page.docs.at(-1)), limit(2))), 'd10 d4');
    },
  ],
  [
    'firestore: listeners hear what comes, changes and goes',
    async () => {
      const [ann, bob] = await Promise.all([connect(), connect()]);
      const list = openList(ann);
      const changes: string[] = [];
      const top: string[] = [];
      const few = query(sameList(bob, list), where('open', '==', true), orderBy('n'));
      const stops = [
        onSnapshot(few, (found) =>
          changes.push(
            found
              .docChanges()
              .map(({ type, doc: { id } }) => `${type} ${id}`)
              .join(),
          ),
        ),
        onSnapshot(query(sameList(bob, list), orderBy('n'), limit(2)), ({ docs }) =>
          top.push(docs.map(({ id }) => id).join()),
        ),
      ];
      await until(() => changes.length === 1 && top.length === 1, 'the empty lists');
      const steps: [write: () => Promise<unknown>, change: string, first: string][] = [
        [() => setDoc(doc(list, 'a'), { n: 1, open: true }), 'added a', 'a'],
        [() => setDoc(doc(list, 'b'), { n: 2, open: true }), 'added b', 'a,b'],
        [() => setDoc(doc(list, 'c'), { n: 3, open: true }), 'added c', 'a,b'],
        [() => updateDoc(doc(list, 'b'), { n: 4 }), 'modified b', 'a,c'],
        [() => updateDoc(doc(list, 'c'), { open: false }), 'removed c', 'a,c'],
        [() => deleteDoc(doc(list, 'a')), 'removed a', 'c,b'],
      ];
      for (const [write, change, first] of steps) {
        await write();
        await until(() => changes.at(-1) === change && top.at(-1) === first, `${change}, then ${first}: ${top.at(-1)}`);
      }
      equal(changes.length, steps.length + 1, 'one event for each write');
      for (const stop of stops) stop();
    },
  ],
  [
    'firestore: transactions under contention count every step',
    async () => {
      const people = await Promise.all([connect(), connect()]);
      const [ann] = people;
      const counter = doc(openList(ann), 'counter');
      await setDoc(counter, { n: 0 });
      const steps = Array.from({ length: 10 }, (_, i) => {
        const { firestore } = people[i % 2] ?? ann;
        const step = doc(firestore, counter.path);
        return runTransaction(
          firestore,
          async (transaction) => {
            const stored = await transaction.get(step);
            transaction.update(step, { n: stored.data()?.n + 1 });
          },
          { maxAttempts: 30 },
        );
      });
      await Promise.all(steps);
      equal(await dataOf(ann.firestore, counter.path), { n: 10 });
    },
  ],
  [
    'firestore: what the rules refuse, and what they withdraw',
    async () => {
      const [ann, bob] = await Promise.all([connect(), connect()]);
      await fails(getDocsFromServer(collection(bob.firestore, `own/${ann.uid}/notes`)), 'permission-denied');
      await fails(setDoc(doc(bob.firestore, `own/${ann.uid}`), {}), 'permission-denied');
      // Whether a hidden document exists stays hidden too.
      await fails(updateDoc(doc(bob.firestore, `own/${ann.uid}`), { n: 1 }), 'permission-denied');

      const guest = doc(ann.firestore, `guests/${ann.uid}/people/${bob.uid}`);
      await setDoc(guest, {});
      const seen: string[] = [];
      const hear = (name: string) =>
        [() => void seen.push(name), ({ code }: { code: string }) => void seen.push(code)] as const;
      onSnapshot(collection(bob.firestore, `rooms/${ann.uid}/notes`), ...hear('notes'));
      onSnapshot(openList(bob), ...hear('list'));
      await until(() => seen.length === 2, 'both lists');
      await deleteDoc(guest);
      await until(() => seen.length === 3, 'the right is withdrawn');
      equal(seen[2], 'permission-denied');
      await addDoc(openList(bob), { n: 1 });
      await until(() => seen.length > 3, 'the other listener goes on');
      equal(seen[3], 'list');
    },
  ],
  [
    'firestore: live queries equal a fresh read after random writes and a restart',
    async () => {
      const [ann, bob, eve] = await Promise.all([connect(), connect(), connect()]);
      const list = openList(ann);
      const queries = (all: CollectionReference) => [
        all,
        query(all, orderBy('n'), limit(4)),
        query(all, orderBy('n', 'desc'), limitToLast(3)),
        query(all, where('kind', '==', 'b')),
        query(all, where('n', '>=', 5), where('n', '<', 12)),
        query(all, where('tags', 'array-contains', 1), orderBy('n', 'desc'), limit(3)),
        query(all, where('kind', 'in', ['a', 'c']), orderBy('n')),
      ];
      const live: string[] = [];
      const show = (found: { docs: { id: string; data(): unknown }[] }) =>
        JSON.stringify(found.docs.map((one) => [one.id, Object.entries(one.data() ?? {}).sort()]));
      queries(sameList(eve, list)).forEach((one, i) => onSnapshot(one, (found) => void (live[i] = show(found))));

      const random = (below: number) => Math.floor(Math.random() * below);
      const writeSome = async (amount: number) => {
        const writes = Array.from({ length: amount }, async (_, i) => {
          await pause(i * 3);
          const target = doc(sameList(i % 2 ? ann : bob, list), `d${random(12)}`);
          if (random(5) === 0) return deleteDoc(target);
          if (random(5) === 0) return setDoc(target, { n: increment(1), kind: 'b' }, { merge: true });
          return setDoc(target, { n: random(20), kind: 'abc'[random(3)], tags: [random(3), random(3)] });
        });
        await Promise.all(writes);
      };
      const compare = async () => {
        for (const [i, one] of queries(sameList(ann, list)).entries()) {
          const fresh = show(await getDocsFromServer(one));
          await until(() => live[i] === fresh, `query ${i}: ${live[i]} should be ${fresh}`);
        }
      };
      await writeSome(150);
      await compare();
      const writing = writeSome(150);
      await server.restart();
      await writing;
      await compare();
    },
  ],
  [
    'firestore: a client that comes back learns what it missed',
    async () => {
      const [ann, bob] = await Promise.all([connect(), connect()]);
      const list = openList(ann);
      for (const n of [1, 2, 3, 4, 5]) await setDoc(doc(list, `d${n}`), { n });
      const cached = await withStoredCache(bob);
      const mine = sameList({ ...bob, firestore: cached }, list);
      const all: string[] = [];
      const top: string[] = [];
      const follow = (one: Query, seen: string[]) =>
        onSnapshot(one, ({ docs }) => void seen.push(docs.map((found) => found.get('n')).join()));
      const stops = [follow(query(mine, orderBy('n')), all), follow(query(mine, orderBy('n'), limit(2)), top)];
      await until(() => all.at(-1) === '1,2,3,4,5' && top.at(-1) === '1,2', 'the first view');
      await disableNetwork(cached);
      await deleteDoc(doc(list, 'd1'));
      await setDoc(doc(list, 'd3'), { n: 30 });
      await setDoc(doc(list, 'd6'), { n: 6 });
      await enableNetwork(cached);
      await until(
        () => all.at(-1) === '2,4,5,6,30' && top.at(-1) === '2,4',
        `after the pause: ${all.at(-1)} ${top.at(-1)}`,
      );
      for (const stop of stops) stop();

      await terminate(cached);
      await deleteDoc(doc(list, 'd2'));
      const again = sameList({ ...bob, firestore: await withStoredCache({ ...bob, firestore: cached }) }, list);
      const later: string[] = [];
      const first: string[] = [];
      follow(query(again, orderBy('n')), later);
      follow(query(again, orderBy('n'), limit(2)), first);
      await until(
        () => later.at(-1) === '4,5,6,30' && first.at(-1) === '4,5',
        `after the start: ${later.at(-1)} ${first.at(-1)}`,
      );
      if ('indexedDB' in globalThis) equal(later[0], '2,4,5,6,30', 'the stored view comes first');
    },
  ],
];

/** The person's database with a cache that outlives it. Outside of browsers the SDK keeps it in memory after all. */
async function withStoredCache({ app, firestore }: Pick<Client, 'app' | 'firestore'>): Promise<Firestore> {
  const { settings } = JSON.parse(JSON.stringify(firestore));
  const [host, port] = String(settings.host).split(':');
  await terminate(firestore);
  const cached = initializeFirestore(app, { localCache: persistentLocalCache() });
  connectFirestoreEmulator(cached, host ?? '', Number(port));
  return cached;
}
