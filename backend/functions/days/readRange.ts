import { getApp } from 'firebase-admin/app';
import type { DateRange } from '@/domain/records/dateRange';
import { database } from '../shared/firebase';

/** The records at a path that are filed under a range of days. */
export const readRange = <T>(path: string, { start, end }: DateRange) =>
  readMany<T>(path, { orderBy: 'queryDate', startAt: start, endAt: end });

/**
 * What stands at a path, over the database's plain HTTP form: the SDK sorts whatever it reads into trees, which takes ten times
 * as long for the work days of a month.
 */
export async function readMany<T>(path: string, query: Record<string, string> = {}): Promise<Record<string, T> | null> {
  const conditions = Object.entries(query).map(([name, value]) => [name, JSON.stringify(value)]);
  const address = `${database.ref(path).toString()}.json?${new URLSearchParams([...conditions, ['format', 'export']]).toString()}`;
  const response = await fetch(address, { headers: { Authorization: `Bearer ${await accessToken()}` } });
  if (!response.ok) throw new Error(`Reading ${path} failed with ${response.status}: ${await response.text()}`);
  // Several times as fast as `response.json()`.
  const records: Record<string, T> | null = JSON.parse(Buffer.from(await response.arrayBuffer()).toString());
  for (const record of Object.values(records ?? {})) restoreLists(record);
  return records;
}

/** Lists are stored as objects with the keys 0, 1, 2 and so on. More than half of the numbers make a list. */
function restoreLists(value: unknown): unknown {
  if (!isBranch(value)) return value;
  let [count, length] = [0, 0];
  for (const key in value) {
    const child = value[key];
    if (isBranch(child)) value[key] = restoreLists(child);
    count++;
    if (length !== Infinity) length = /^\d+$/.test(key) ? Number(key) + 1 : Infinity;
  }
  if (length > 2 * count) return value;
  const list: unknown[] = [];
  for (let index = 0; index < length; index++) list.push(value[index] ?? null);
  return list;
}

const isBranch = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

async function accessToken(): Promise<string | undefined> {
  // The key of the server's own code where the databases run on the same machine.
  if (process.env.FIREBASE_DATABASE_EMULATOR_HOST) return 'owner';
  return (await getApp().options.credential?.getAccessToken())?.access_token;
}
