import { getHeapStatistics } from 'node:v8';
import type { DatabaseSyncInstance } from '@photostructure/sqlite';

/** How much memory the records take, worked out from their size on the disk: what a start has to hold counts, not what is in use. */
export interface Room {
  /** Counts a column of a table from now on. In memory it takes `factor` times as much as on the disk. */
  count(table: string, column: string, factor: number): void;
  /** In bytes. */
  readonly size: number;
  /** From 1 on there is no room for more. */
  readonly fullness: number;
}

/** The rest is for working on them. */
const SHARE_OF_HEAP = 0.6;
const WARNINGS = [0.8, 1];
const MEGABYTE = 1024 * 1024;

export const roomInHeap = () => getHeapStatistics().heap_size_limit * SHARE_OF_HEAP;

export function createRoom(database: DatabaseSyncInstance, most: number): Room {
  const factors = new Map<string, number>();
  let used = 0;
  let warned = 0;

  function add(table: unknown, bytes: unknown): void {
    used += Number(bytes) * (factors.get(String(table)) ?? 0);
    const passed = WARNINGS.filter((level) => used >= level * most).length;
    if (passed > warned) warn();
    // Coming and going around a level is no news.
    if (passed > warned || used < 0.7 * most) warned = passed;
  }

  function warn(): void {
    const [percent, megabytes] = [Math.round((100 * used) / most), Math.round(most / MEGABYTE)];
    const now = used < most ? 'At 100 % the server refuses to store more.' : 'The server refuses to store more.';
    console.warn(
      `The records take ${percent} % of the ${megabytes} MB of memory that they may have. ${now} Delete what nobody needs, or start it with more memory: NODE_OPTIONS=--max-old-space-size=<megabytes>, which has no effect in .env.`,
    );
  }

  database.function('count_room', (table: unknown, bytes: unknown) => {
    add(table, bytes);
    return null;
  });
  // Else rows that are replaced would go uncounted.
  database.exec('PRAGMA recursive_triggers = ON');

  return {
    size: most,
    get fullness() {
      return used / most;
    },
    count(table, column, factor) {
      factors.set(table, factor);
      add(table, database.prepare(`SELECT total(octet_length(${column})) AS bytes FROM ${table}`).get().bytes);
      for (const [event, row, sign] of [
        ['INSERT', 'new', ''],
        ['DELETE', 'old', '-'],
      ]) {
        database.exec(
          `CREATE TEMP TRIGGER ${table}_${event} AFTER ${event} ON main.${table}
           BEGIN SELECT count_room('${table}', ${sign}octet_length(${row}.${column})); END`,
        );
      }
    },
  };
}
