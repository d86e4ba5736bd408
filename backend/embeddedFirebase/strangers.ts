import { holderOf } from './callers/holders';
import { openStanding } from './callers/standing';
import type { Store } from './contracts';
import { createLazyTree } from './realtime/lazyTree';
import { openRows } from './realtime/rows';

interface StrangeCompany {
  id: string;
  name: string;
  email: string;
  people: number;
  /** On how many people have saved hours there. */
  days: number;
}

export interface Strangers {
  /** Those with most days first. */
  companies: StrangeCompany[];
  accounts: number;
  /** Puts companies on a par with those at work; false, and nothing is done, when one is not listed. */
  vouch(companies: readonly string[]): Promise<boolean>;
  /** Deletes all these accounts, with what they and their companies have stored. */
  remove(): Promise<void>;
}

/** With their keys. */
const TABLES = {
  sessions: ['key', holderOf.record],
  action_codes: ['key', holderOf.record],
  realtime: ['path', holderOf.value],
  documents: ['collection, id', holderOf.document],
  events: ['id', holderOf.event],
  objects: ['name', holderOf.file],
  accounts: ['key', holderOf.record],
} as const;

/** All but the people of companies at work, and the accounts `kept`. For the administrator of a server that is stopped. */
export function findStrangers(store: Store, kept: readonly string[]): Strangers {
  const tree = createLazyTree(openRows(store).all());
  const childrenOf = (...path: string[]) => Object.keys(tree.get(path) ?? {});
  const text = (...path: string[]): string => String(tree.get(path) ?? '');
  const standing = openStanding(store, tree.get);
  const { trusted, trust } = store.room;
  kept.forEach(trust);

  const companies: StrangeCompany[] = [];
  for (const id of childrenOf('Companies')) {
    if (trusted.has(id)) continue;
    const people = childrenOf('CompaniesUsers', id);
    // Who works elsewhere as well would be left with a company that is no more.
    if (people.some((person) => trusted.has(person))) [id, ...people].forEach(trust);
    else {
      const [name, email] = [text('Companies', id, 'name'), text('Companies', id, 'email')];
      companies.push({ id, name, email, people: people.length, days: standing.daysOf(id) });
    }
  }

  const areStrange = (holder: (row: string) => string) => `${holder('')} NOT IN (SELECT value FROM json_each(?))`;
  const accounts = store
    .statement(`SELECT count(*) AS count FROM accounts WHERE ${areStrange(holderOf.record)}`)
    .get(JSON.stringify([...trusted]));

  return {
    companies: companies.toSorted((one, two) => two.days - one.days || two.people - one.people),
    accounts: Number(accounts?.count),
    async vouch(ids) {
      if (!ids.every((id) => companies.some((company) => company.id === id))) return false;
      await Promise.all(ids.map(standing.vouch));
      return true;
    },
    async remove() {
      const known = JSON.stringify([...trusted]);
      const hasSpace = () => 2 * usedBytes(store) < store.room.disk.leftForLog;
      const rows = hasSpace() ? -1 : FEW_ROWS;
      // The next start takes these from the disk.
      const files = `INSERT OR IGNORE INTO loose_files SELECT file FROM objects WHERE ${areStrange(holderOf.file)}`;
      await store.write(() => void store.statement(files).run(known));
      for (const [table, [key, holder]] of Object.entries(TABLES)) {
        const some = `DELETE FROM ${table} WHERE (${key}) IN (
          SELECT ${key} FROM ${table} WHERE ${areStrange(holder)} LIMIT ${rows}
        )`;
        for (let isDone = false; !isDone;) {
          await store.write(() => void (isDone = Number(store.statement(some).run(known).changes) === 0));
        }
      }
      // Without it, the file keeps its size, and what is free in it is filled first.
      if (hasSpace()) store.statement('VACUUM').run();
    },
  };
}

/** Each commit needs room for what it changes. This many take less than is kept free for a full disk. */
const FEW_ROWS = 5000;

function usedBytes(store: Store): number {
  const [pages, free, size] = ['page_count', 'freelist_count', 'page_size'].map((name) =>
    Number(store.statement(`PRAGMA ${name}`).get()?.[name]),
  );
  return ((pages ?? 0) - (free ?? 0)) * (size ?? 0);
}
