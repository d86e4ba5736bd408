import { getApp } from 'firebase-admin/app';
import type { DateRange } from '@/domain/records/dateRange';
import { database } from '../shared/firebase';

/**
 * The records at a path that are filed under a range of days. They come over the database's plain HTTP form: the SDK
 * sorts whatever it reads into trees, which takes ten times as long for the work days of a month.
 */
export async function readRange<T>(path: string, { start, end }: DateRange): Promise<Record<string, T> | null> {
  const query = { orderBy: 'queryDate', startAt: start, endAt: end };
  const conditions = Object.entries(query).map(([name, value]) => [name, JSON.stringify(value)]);
  const address = `${database.ref(path).toString()}.json?${new URLSearchParams(conditions).toString()}`;
  const response = await fetch(address, { headers: { Authorization: `Bearer ${await accessToken()}` } });
  if (!response.ok) throw new Error(`Reading ${path} failed with ${response.status}: ${await response.text()}`);
  return response.json();
}

async function accessToken(): Promise<string | undefined> {
  // The key of the server's own code where the databases run on the same machine.
  if (process.env.FIREBASE_DATABASE_EMULATOR_HOST) return 'owner';
  return (await getApp().options.credential?.getAccessToken())?.access_token;
}
