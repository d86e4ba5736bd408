import {
  child,
  type DataSnapshot,
  endAt,
  equalTo,
  forceWebSockets,
  get,
  goOffline,
  goOnline,
  increment,
  limitToFirst,
  limitToLast,
  onDisconnect,
  onValue,
  orderByChild,
  orderByKey,
  orderByValue,
  query,
  type QueryConstraint,
  ref,
  remove,
  runTransaction,
  serverTimestamp,
  set,
  startAfter,
  startAt,
  update,
} from 'firebase/database';
import { equal, fails, pause, until } from './expect';
import type { Suite } from './types';

// After one failed connection a page would otherwise poll for ever.
forceWebSockets();

/** Children in their order, as text that can be compared. */
function listed(snapshot: DataSnapshot): string {
  const children: string[] = [];
  snapshot.forEach((part) => void children.push(`${part.key}=${sorted(part.val())}`));
  return children.join(' ');
}

const sorted = (value: unknown): string =>
  JSON.stringify(value, (_key, part: unknown) =>
    typeof part === 'object' && part !== null ? Object.fromEntries(Object.entries(part).sort()) : part,
  );

export const realtimeSuite: Suite = (connect, server) => [
  [
    'realtime: listeners, an update of several paths, and server values',
    async () => {
      const [ann, bob] = [await connect(), await connect()];
      const place = `open/${ann.uid}`;
      const seen: unknown[] = [];
      const stop = onValue(ref(bob.database, place), (snapshot) => void seen.push(snapshot.val()));
      await until(() => seen.length === 1, 'the empty start');
      await set(ref(ann.database, place), { a: { n: 1, s: 'ü😀' }, b: { n: 2 }, list: ['x', 'y'] });
      await update(ref(ann.database), { [`${place}/a/n`]: 5, [`${place}/b`]: null, [`${place}/c/n`]: 3 });
      await until(() => seen.length >= 3, 'both changes');
      await pause(50);
      equal(seen, [
        null,
        { a: { n: 1, s: 'ü😀' }, b: { n: 2 }, list: ['x', 'y'] },
        { a: { n: 5, s: 'ü😀' }, c: { n: 3 }, list: ['x', 'y'] },
      ]);
      stop();
      await update(ref(ann.database, place), { at: serverTimestamp(), 'a/n': increment(2), count: increment(4) });
      const { at, a, count } = (await get(ref(bob.database, place))).val();
      equal([a.n, count, Math.abs(at - Date.now()) < 5000], [7, 4, true]);
      equal((await get(ref(bob.database, `${place}/gone`))).exists(), false);
      equal(seen.length, 3, 'events after the end of the listener');
    },
  ],
  [
    'realtime: queries by child, key and value, and a window that moves',
    async () => {
      const { database, uid } = await connect();
      const people = ref(database, `open/${uid}/people`);
      await set(people, { x: { age: 30 }, y: { age: 10 }, z: { age: 20 }, w: { name: 'W' }, 7: { age: 20 } });
      await set(ref(database, `open/${uid}/numbers`), { a: 3, b: 1, c: 2 });
      const keys = async (place: typeof people, ...constraints: QueryConstraint[]) => {
        const found: string[] = [];
        (await get(query(place, ...constraints))).forEach((part) => void found.push(String(part.key)));
        return found.join('');
      };
      equal(
        [
          await keys(people, orderByChild('age')),
          await keys(people, orderByChild('age'), startAt(20)),
          await keys(people, orderByChild('age'), startAfter(10), endAt(20)),
          await keys(people, orderByChild('age'), equalTo(20)),
          await keys(people, orderByChild('age'), limitToLast(2)),
          await keys(people, orderByKey(), startAt('x'), limitToFirst(2)),
          await keys(ref(database, `open/${uid}/numbers`), orderByValue(), limitToFirst(2)),
        ],
        ['wy7zx', '7zx', '7z', '7z', 'zx', 'xy', 'bc'],
      );
      await fails(keys(people, orderByChild('unknown')), 'index not defined');

      let oldest = '';
      onValue(query(people, orderByChild('age'), limitToLast(2)), (snapshot) => void (oldest = listed(snapshot)));
      await until(() => oldest === 'z={"age":20} x={"age":30}', 'the first window');
      await update(people, { 'x/age': 1, 'z/name': 'Z' });
      await until(() => oldest === '7={"age":20} z={"age":20,"name":"Z"}', `the second window, not ${oldest}`);
      await remove(child(people, 'z'));
      await until(() => oldest === 'y={"age":10} 7={"age":20}', `the third window, not ${oldest}`);
    },
  ],
  [
    'realtime: no transaction is lost under contention',
    async () => {
      const clients = [await connect(), await connect()];
      const place = `open/${clients[0]?.uid}/counter`;
      const count = (database: (typeof clients)[number]['database']) =>
        runTransaction(ref(database, place), (old: { n: number } | null) => ({ n: (old?.n ?? 0) + 1 }));
      await Promise.all(clients.flatMap(({ database }) => Array.from({ length: 10 }, () => count(database))));
      for (const { database } of clients) equal((await get(ref(database, place))).val(), { n: 20 });
    },
  ],
  [
    'realtime: a device that was offline sends its writes and catches up',
    async () => {
      const [ann, bob] = [await connect(), await connect()];
      const place = `open/${ann.uid}`;
      let seen: unknown;
      onValue(ref(ann.database, place), (snapshot) => void (seen = snapshot.val()));
      await set(ref(bob.database, `${place}/shared`), 1);
      await until(() => sorted(seen) === '{"shared":1}', 'the start');
      goOffline(ann.database);
      const written = set(ref(ann.database, `${place}/offline`), true);
      await set(ref(bob.database, `${place}/shared`), 2);
      equal(seen, { shared: 1, offline: true });
      goOnline(ann.database);
      await written;
      await until(() => sorted(seen) === '{"offline":true,"shared":2}', 'the other changes');
      equal((await get(ref(bob.database, place))).val(), seen);
    },
  ],
  [
    'realtime: what was left for the end of a connection is written then, unless it was taken back',
    async () => {
      const [ann, bob] = [await connect(), await connect()];
      const place = `open/${ann.uid}`;
      const mine = ref(ann.database, place);
      await set(mine, { here: true, kept: true });
      await onDisconnect(mine).update({ here: null, 'left/at': serverTimestamp() });
      await onDisconnect(child(mine, 'kept')).remove();
      await onDisconnect(child(mine, 'kept')).cancel();
      await fails(onDisconnect(ref(ann.database, 'own/somebody')).set(1), 'permission-denied');
      goOffline(ann.database);
      let seen: { here?: boolean; kept?: boolean; left?: { at: number } } = {};
      onValue(ref(bob.database, place), (snapshot) => void (seen = snapshot.val()));
      await until(() => seen.left !== undefined, 'the farewell');
      equal([seen.here, seen.kept, typeof seen.left?.at], [undefined, true, 'number']);
    },
  ],
  [
    'realtime: a listener ends with the right to listen',
    async () => {
      const [ann, bob] = [await connect(), await connect()];
      const room = ref(bob.database, `rooms/${ann.uid}`);
      await set(ref(ann.database, `rooms/${ann.uid}`), { guests: { [bob.uid]: true }, text: 'hello' });
      let text = '';
      const ended = new Promise((_resolve, reject) => {
        onValue(room, (snapshot) => void (text = snapshot.val().text), reject);
      });
      await until(() => text === 'hello', 'the first text');
      await remove(ref(ann.database, `rooms/${ann.uid}/guests/${bob.uid}`));
      await fails(ended, 'permission-denied');
      await fails(get(room), 'permission denied');
      await fails(set(ref(bob.database, `own/${ann.uid}`), 1), 'permission-denied');
    },
  ],
  [
    'realtime: live queries equal a fresh read after random writes and a restart',
    async () => {
      const [ann, bob, watcher, late] = [await connect(), await connect(), await connect(), await connect()];
      const place = `open/${ann.uid}/people`;
      const queries: QueryConstraint[][] = [
        [orderByChild('age'), limitToFirst(4)],
        [orderByChild('age'), limitToLast(4)],
        [orderByChild('age'), startAt(5), endAt(12)],
        [orderByChild('name'), equalTo('b')],
        [orderByKey(), startAt('k3'), limitToFirst(3)],
        [limitToLast(5)],
      ];
      const live = queries.map(() => '');
      queries.forEach((constraints, i) => {
        onValue(query(ref(watcher.database, place), ...constraints), (snapshot) => void (live[i] = listed(snapshot)));
      });
      // A client of its own: beside a listener on everything the official client asks for no query.
      let everything = '';
      onValue(ref(late.database, place), (snapshot) => void (everything = listed(snapshot)));

      const random = (below: number) => Math.floor(Math.random() * below);
      const person = () => ({ age: random(20), name: 'abc'[random(3)], deep: { x: random(5) } });
      const writes: Promise<unknown>[] = [];
      for (let i = 0; i < 240; i++) {
        const people = ref((i % 2 ? ann : bob).database, place);
        const one = child(people, `k${random(12)}`);
        const kind = random(6);
        if (kind === 0) writes.push(remove(one));
        else if (kind === 1)
          writes.push(update(people, { [`k${random(6)}/age`]: random(20), [`k${6 + random(6)}`]: person() }));
        else if (kind === 2) writes.push(set(child(one, 'deep/x'), random(9)));
        else if (kind === 3) writes.push(update(one, { age: increment(1), name: null }));
        else writes.push(set(one, person()));
        if (i % 10 === 0) await pause(random(8));
        if (i === 120) await server.restart();
      }
      await Promise.all(writes);
      const reader = await connect();
      const fresh = async (constraints: QueryConstraint[]) =>
        listed(await get(query(ref(reader.database, place), ...constraints)));
      const expected = await Promise.all([...queries, []].map(fresh));
      const matches = () => sorted([...live, everything]) === sorted(expected);
      await until(matches, 'live queries').catch(() => equal([...live, everything], expected, 'live queries'));
    },
  ],
];
