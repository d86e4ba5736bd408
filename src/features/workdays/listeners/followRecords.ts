import { type DataSnapshot, get, type Query } from 'firebase/database';
import { takeRead } from '@/domain/recordedDates/workDaysCache';
import type { WorkDay, WorkDayIndexEntry } from '@/domain/records/workDay';
import type { Stop } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';
import { isTimeout, nextArrival, withTimeLimit } from '@/services/server/withTimeLimit';
import { getWorkDays } from '../operations/readWorkDays';

/** What the store has of a list. */
type GetHeld = () => readonly WorkDay[];

/** To be called when a list is asked for. No later delivery corrects one that is read only once. */
export function readBesideChanges(getHeld: GetHeld): (read: readonly WorkDay[]) => WorkDay[] {
  const asked = getHeld();
  return (read) => takeRead(asked, getHeld(), read);
}

/**
 * Reads the work days that an index names, once or whenever it changes, which it is followed for under an id. Those of which
 * `getHeld` still knows the version that was read are not read again.
 */
export function followIndex(
  source: Query,
  id: string | null,
  pin: string,
  getHeld: GetHeld,
  onRecords: (workDays: WorkDay[]) => void,
  onError: (error: unknown) => void,
): Stop {
  const take = id ? (read: WorkDay[]) => read : readBesideChanges(getHeld);
  let last = {};
  let versions: Record<string, number> = {};
  const deliver = async (snapshot: DataSnapshot) => {
    const index: Record<string, WorkDayIndexEntry> = snapshot.val() ?? {};
    last = index;
    const held = new Map(getHeld().map((workDay) => [workDay.id, workDay]));
    const isHeld = (key: string) => held.has(key) && versions[key] === index[key]?.updatedAt;
    const ids = Object.keys(index);
    try {
      const read = await getWorkDays(
        pin,
        ids.filter((key) => !isHeld(key)),
      );
      // A newer delivery has overtaken this one.
      if (last !== index) return;
      versions = Object.fromEntries(ids.map((key) => [key, index[key]?.updatedAt ?? 0]));
      const fresh = new Map(read.map((workDay) => [workDay.id, workDay]));
      onRecords(take(ids.flatMap((key) => fresh.get(key) ?? held.get(key) ?? [])));
    } catch (error) {
      if (last !== index) return;
      onError(error);
      // The line was silent. The index does not come again once it is back.
      if (id && isTimeout(error)) void nextArrival().then(() => (last === index ? deliver(snapshot) : undefined));
    }
  };
  if (!id) {
    withTimeLimit(get(source)).then(deliver).catch(onError);
    return () => {};
  }
  const stop = addRealtimeListener(id, source, deliver, onError);
  return () => {
    last = {};
    stop();
  };
}
