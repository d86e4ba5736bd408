import { ref, runTransaction, update } from 'firebase/database';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import { database } from '../firebase/database';
import { saveOnline } from './saveOnline';

/**
 * Writes to places of the Realtime Database by their paths, in one flight. A function lays an edit over what is stored there
 * at that moment. Gives back what each place holds then.
 */
export async function savePlaces(places: Readonly<Record<string, unknown>>): Promise<Record<string, unknown>> {
  const plain: Record<string, unknown> = {};
  const merged: Record<string, unknown> = {};
  const writes: (() => Promise<unknown>)[] = [];
  for (const [place, value] of Object.entries(places)) {
    if (typeof value === 'function') {
      const merge = (stored: unknown) => withoutUndefined(value(stored) ?? null);
      writes.push(async () => {
        merged[place] = (await runTransaction(ref(database(), place), merge)).snapshot.val();
      });
    } else plain[place] = withoutUndefined(value ?? null);
  }
  if (Object.keys(plain).length > 0) writes.push(() => update(ref(database()), plain));
  await saveOnline(() => Promise.all(writes.map((write) => write())));
  return { ...plain, ...merged };
}
