/*
 * Checks how companies and their members come to be trusted, how far strangers can still sign up,
 * and what is deleted of theirs. The tests work on stores in one temporary folder, each under a
 * name of its own. Opening a name again after closing it plays a restart, so what is expected then
 * must follow from what was saved. Writes go through the database as the server or as a signed-in
 * person, and the trusted ids of the store's room show the outcome.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { openAccounts } from '../auth/accounts';
import { openCodes } from '../auth/codes';
import type { Caller } from '../contracts';
import { type Document, openDocuments } from '../firestore/documents';
import { createQueue } from '../functions/queue';
import { openDatabase } from '../realtime/database';
import { openObjects } from '../storage/objects';
import { openRecords } from '../records';
import { openStore, type OpenStore } from '../store';
import { findStrangers } from '../strangers';
import { claimsOf } from '../testing/claims';

const folder = mkdtempSync(join(tmpdir(), 'standing-'));
afterAll(() => rmSync(folder, { recursive: true }));

/**
 * Everything is allowed, so who the caller is matters here only for counting days of work.
 */
const rules = { read: () => true, write: () => true, indexes: () => [] };
const events = { databasePatterns: [], documentPatterns: [], add: () => undefined };

function open(name: string) {
  const store = openStore(join(folder, name));
  const database = openDatabase(store, rules, events);
  // Without a caller a write counts as the server's own, which adds no day of work.
  const write = (path: string, value: unknown, caller: Caller = 'admin') =>
    database.write([[path.split('/'), value]], caller);
  const trusts = (...ids: string[]) => ids.map((id) => store.room.trusted.has(id));
  return { store, database, write, trusts };
}

test('a company is trusted after some days on which people have worked there, with all whom it has taken in', async () => {
  // Only the date is faked. Timers and promises run on as usual, so awaited writes still finish.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-02T08:00:00Z') });
  const { store, write, trusts } = open('days');
  // At this point the company has no days, so ann is not trusted for joining. She is picked up
  // from the list of members once the fifth day is reached.
  await write('CompaniesUsers/acme', { ann: { id: 'ann' } });
  // Whoever founds a company can say that people have worked there for years.
  for (let day = 1; day < 20; day++) {
    // All 19 writes fall on 2 March by the server's clock, so they make one day together, whatever
    // their queryDate says.
    await write(`WorkDaysMaster/acme/past${day}`, { queryDate: `2025-01-${day}` }, claimsOf('ann'));
  }
  // 2 March has been counted already, so these four rounds add only the 3rd, 4th and 5th: four
  // days in all, one short of DAYS_OF_WORK.
  for (let day = 2; day < 6; day++) {
    vi.setSystemTime(Date.parse(`2026-03-0${day}T09:00:00Z`));
    await write(`WorkDaysMaster/acme/${day}`, { duration: 1 }, claimsOf('ann'));
    // What the server works out is nobody's presence.
    await write(`WorkDaysMaster/idle/${day}`, { duration: 1 });
  }
  expect(trusts('acme', 'ann', 'idle')).toEqual([false, false, false]);
  // The fifth day comes after a gap of three. Days need not follow each other, they only have to
  // differ from the latest one counted.
  vi.setSystemTime(Date.parse('2026-03-09T09:00:00Z'));
  await write('WorkDaysMaster/acme/9', { duration: 1 }, claimsOf('ann'));
  // Ben joins when the company is already at work, so the change itself makes him trusted. Mallory
  // never joins and has to stay a stranger.
  await write('CompaniesUsers/acme/ben', { id: 'ben' });
  expect(trusts('acme', 'ann', 'ben', 'mallory')).toEqual([true, true, true, false]);
  store.close();
  vi.useRealTimers();

  // The saved count of five days is enough to trust the company again, along with the members that
  // the database lists by now.
  const again = open('days');
  expect(again.trusts('acme', 'ann', 'ben', 'mallory')).toEqual([true, true, true, false]);
  again.store.close();
});

test('companies with some days of hours are trusted when the server first counts its own', async () => {
  const old = open('old');
  const days = ['01', '02', '03', '04', '05'].map((day) => [`2026-01-${day}`, { date: `2026-01-${day}` }]);
  // Five days for acme, and four for the other, just below the limit. Hours in RecordedDates add
  // nothing while the server runs.
  await old.write('RecordedDates', { acme: Object.fromEntries(days), new: Object.fromEntries(days.slice(1)) });
  // Opening the empty store has already set this mark. Unless it is cleared, the next start would
  // skip counting RecordedDates and trust neither company.
  await old.store.write(() => old.store.set('working companies', undefined));
  old.store.close();
  const { store, trusts } = open('old');
  expect(trusts('acme', 'new')).toEqual([true, false]);
  store.close();
});

// The last number is the fewest accounts that must fit, and twice as many is the most: 40 to 80 in
// the first case, exactly none in the second.
test.each([
  ['until their accounts fill a room of their own, whatever they have stored', 200_000, 40],
  ['only while there is room at all', 400_000, 0],
])('strangers can sign up %s', async (_, stored, least) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  const store = openStore(join(folder, `${stored}`), undefined, 1_000_000);
  const accounts = openAccounts(store);
  await openRecords(store, 'sessions').set('mallory', 'x'.repeat(stored));
  expect(store.room.strangers.fullness).toBeGreaterThan(2);
  let count = 0;
  const signUp = async () => {
    // Only a refused sign-up ends this loop. The count rises after an account has been created, so
    // the refused one is not in it.
    for (; ; count++) await accounts.create({ email: `${count}@people.test` });
  };
  await expect(signUp()).rejects.toThrow('TOO_MANY_ATTEMPTS');
  expect([count >= least, count <= 2 * least]).toEqual([true, true]);
  store.close();
  warn.mockRestore();
});

const times = { createdAt: 0, updatedAt: 0 };
const object = { size: 1, contentType: 'image/png', md5Hash: '', crc32c: '', downloadToken: '', revision: 1, ...times };

/** One row in every table for each of these ids. */
async function settle(store: OpenStore, ids: readonly string[]): Promise<void> {
  const [accounts, documents, objects] = [openAccounts(store), openDocuments(store), openObjects(store)];
  const codes = openCodes(store);
  const sessions = openRecords<{ account: string }>(store, 'sessions');
  const queue = createQueue({ store, deliver: async () => undefined, isUrgent: () => false, isSlow: () => false });
  for (const id of ids) {
    await accounts.create({ id, email: `${id}@people.test` });
    // The key differs from the account's id, so the owner can be told only from the value.
    await sessions.set(`session of ${id}`, { account: id });
    await codes.create({ kind: 'VERIFY_EMAIL', account: id, email: '' });
    const notice: Document = {
      path: `Notifications/${id}-1`,
      fields: { company: { stringValue: id } },
      created: 1,
      updated: 1,
    };
    // Two documents for each id: one names its owner in a field, the other in its path.
    const changes = [notice, { ...notice, path: `UserSettings/${id}` }].map((after) => ({
      path: after.path,
      before: null,
      after,
    }));
    // Each round takes the version after the current one, since the documents move on with every
    // pass.
    await store.write(documents.apply(changes, documents.version + 1));
    await store.write(() =>
      queue.add('f', { source: 'database', pattern: [], path: `Jobs/${id}/j`, before: null, after: 1 }),
    );
    await objects.put({
      ...object,
      name: `Media/${id}`,
      metadata: { uploader: id },
      file: `file of ${id}`,
    });
  }
  // The queue has to be done with the store before the caller closes it.
  await queue.stop();
}

test('what strangers have stored is removed, and nothing else', async () => {
  const before = open('remove');
  for (const company of ['acme', 'new', 'mallory']) {
    await before.write(`Companies/${company}`, { name: company, email: `${company}@people.test` });
    await before.write(`CompaniesUsers/${company}`, { [company]: { id: company }, [`${company}-2`]: { id: '2' } });
    await before.write(`DeviceTokens/${company}-2`, { phone: 'token' });
    await before.write(`TokenHolders/${company}`, { uid: `${company}-2` });
  }
  // It says itself for which days it has hours.
  await before.write('RecordedDates/mallory', { '2025-01-01': { date: '2025-01-01' } });
  // One day by a signed-in person. It is far from enough for trust, but it shows up in the list of
  // strangers below.
  await before.write('WorkDaysMaster/new/1', { duration: 1 }, claimsOf('new'));
  await before.write('Limits/mails/x', 1);
  // new-2 is left out and so has no account or rows here, only its entries in the database. Of
  // these six ids, four are to remain.
  await settle(before.store, ['acme', 'acme-2', 'new', 'mallory', 'mallory-2', 'developer']);
  before.store.close();

  const stopped = openStore(join(folder, 'remove'));
  // The developer belongs to no company and is kept because of being named here.
  const found = findStrangers(stopped, ['developer']);
  expect(found.companies.map(({ id, people, days }) => [id, people, days])).toEqual([
    ['new', 2, 1],
    ['acme', 2, 0],
    ['mallory', 2, 0],
  ]);
  // One unknown name makes the answer false, even beside a company that exists.
  expect(await found.vouch(['acme', 'nobody'])).toBe(false);
  expect(await found.vouch(['acme', 'new'])).toBe(true);
  await found.remove();
  stopped.close();

  const { store, database } = open('remove');
  // Searching the whole tree as text finds keys as well as values, such as the uid in
  // TokenHolders.
  expect(JSON.stringify(database.read([]))).not.toContain('mallory');
  expect(database.read(['DeviceTokens'])).toEqual({ 'acme-2': { phone: 'token' }, 'new-2': { phone: 'token' } });
  expect(database.read(['Limits'])).toEqual({ mails: { x: 1 } });
  // Sorted by the selected column, so the expected lists do not depend on the order of insertion.
  const kept = (table: string, column: string) =>
    store
      .statement(`SELECT ${column} AS kept FROM ${table} ORDER BY 1`)
      .all()
      .map((row) => row.kept);
  expect(kept('accounts', 'key')).toEqual(['acme', 'acme-2', 'developer', 'new']);
  expect(kept('documents', "collection || '/' || id")).toEqual([
    'Notifications/acme-1',
    'Notifications/acme-2-1',
    'Notifications/developer-1',
    'Notifications/new-1',
    'UserSettings/acme',
    'UserSettings/acme-2',
    'UserSettings/developer',
    'UserSettings/new',
  ]);
  // Selecting a constant gives one entry per row, so only the number of rows is compared: one for
  // each id that was kept.
  for (const table of ['sessions', 'action_codes', 'events', 'objects']) expect(kept(table, '1')).toHaveLength(4);
  // The rows of the removed objects are gone, but the names of their files stay listed here.
  expect(kept('loose_files', 'file')).toEqual(['file of mallory', 'file of mallory-2']);
  store.close();
});
