import { getHeapStatistics } from 'node:v8';
import type { DatabaseSyncInstance } from '@photostructure/sqlite';
import type { Disk } from './disk';

/** How much memory the records take, worked out from their size on the disk: what a start has to hold counts, not what is in use. */
export interface Room {
  /**
   * Counts a column of a table from now on. In memory it takes `factor` times as much as on the disk. `holder` names in SQL the
   * account or company that a row belongs to, whose id is that of its first owner's account.
   */
  count(table: string, column: string, factor: number, holder: (row: string) => string): void;
  /** In bytes. */
  readonly size: number;
  /** From 1 on there is no room for more. */
  readonly fullness: number;
  /** What all those may take together whom nobody has vouched for. */
  readonly strangers: Pick<Room, 'size' | 'fullness'>;
  /** The same for their accounts, which have a room of their own. */
  readonly accounts: Pick<Room, 'size' | 'fullness'>;
  /** From now on this account or company is no stranger. */
  trust(holder: string): void;
  readonly trusted: ReadonlySet<string>;
  readonly disk: Disk;
}

/** The rest is for working on them. */
const SHARE_OF_HEAP = 0.6;
const SHARE_OF_STRANGERS = 0.2;
const SHARE_OF_ACCOUNTS = 0.1;
const WARNINGS = [0.8, 1];
/** What a row takes beside its content. Strangers may write the smallest, and have others follow from them. */
export const ROW = 300;
const MEGABYTE = 1024 * 1024;

export const roomInHeap = () => getHeapStatistics().heap_size_limit * SHARE_OF_HEAP;

export function createRoom(database: DatabaseSyncInstance, most: number, disk: Disk): Room {
  const factors = new Map<string, number>();
  // What is nobody's is no stranger's.
  const trusted = new Set(['']);
  const all = createGauge(most, (percent, megabytes) => {
    const now = percent < 100 ? 'At 100 % the server refuses to store more.' : 'The server refuses to store more.';
    return `The records take ${percent} % of the ${megabytes} MB of memory that they may have. ${now} Delete what nobody needs, or start it with more memory: NODE_OPTIONS=--max-old-space-size=<megabytes>, which has no effect in .env.`;
  });
  const strangers = createShare(
    SHARE_OF_STRANGERS,
    (percent, megabytes) =>
      `Accounts of no company that works here take ${percent} % of the ${megabytes} MB that all of them may have. Companies at work go on; \`npm run strangers\` tells who they are, and removes what they have stored.`,
  );
  const accounts = createShare(
    SHARE_OF_ACCOUNTS,
    (percent, megabytes) =>
      `${percent} % of the ${megabytes} MB for accounts of no company that works here are taken. At 100 % nobody can sign up; \`npm run strangers\` removes these accounts.`,
  );

  function createShare(share: number, describe: Parameters<typeof createGauge>[1]) {
    const gauge = createGauge(most * share, describe);
    const held = new Map<string, number>();
    return {
      gauge,
      add(holder: string, size: number, tells: boolean): void {
        const rest = (held.get(holder) ?? 0) + size;
        if (rest > 0) held.set(holder, rest);
        else held.delete(holder);
        if (!trusted.has(holder)) gauge.add(size, tells);
      },
      release: (holder: string) => gauge.add(-(held.get(holder) ?? 0)),
    };
  }

  function add(table: string, holder: string, rows: number, bytes: number, tells = true): void {
    const factor = factors.get(table) ?? 0;
    all.add(factor * bytes);
    (table === 'accounts' ? accounts : strangers).add(holder, factor * (bytes + ROW * rows), tells);
  }

  database.function('count_room', (table: unknown, holder: unknown, rows: unknown, bytes: unknown) => {
    add(String(table), String(holder ?? ''), Number(rows), Number(bytes));
    return null;
  });
  // Else rows that are replaced would go uncounted.
  database.exec('PRAGMA recursive_triggers = ON');

  return {
    size: most,
    get fullness() {
      return all.fullness;
    },
    strangers: strangers.gauge,
    accounts: accounts.gauge,
    trust(holder) {
      if (trusted.has(holder)) return;
      trusted.add(holder);
      for (const share of [strangers, accounts]) share.release(holder);
    },
    trusted,
    disk,
    count(table, column, factor, holder) {
      factors.set(table, factor);
      const stored = database.prepare(
        `SELECT ${holder('')} AS holder, count(*) AS rows, total(octet_length(${column})) AS bytes FROM ${table} GROUP BY 1`,
      );
      // Whom to trust is known only when all is counted.
      for (const { holder: name, rows, bytes } of stored.all()) add(table, String(name ?? ''), rows, bytes, false);
      for (const [event, row, sign] of [
        ['INSERT', 'new.', ''],
        ['DELETE', 'old.', '-'],
      ] as const) {
        const counts = `${holder(row)}, ${sign}1, ${sign}octet_length(${row}${column})`;
        database.exec(
          `CREATE TEMP TRIGGER ${table}_${event} AFTER ${event} ON main.${table}
           BEGIN SELECT count_room('${table}', ${counts}); END`,
        );
      }
    },
  };
}

/** Follows how full something is, and tells when that passes a level. */
function createGauge(size: number, describe: (percent: number, megabytes: number) => string) {
  let used = 0;
  let warned = 0;
  return {
    size,
    get fullness() {
      return used / size;
    },
    add(bytes: number, tells = true) {
      used += bytes;
      if (!tells) return;
      const passed = WARNINGS.filter((level) => used >= level * size).length;
      if (passed > warned) console.warn(describe(Math.round((100 * used) / size), Math.round(size / MEGABYTE)));
      // Coming and going around a level is no news.
      if (passed > warned || used < 0.7 * size) warned = passed;
    },
  };
}
