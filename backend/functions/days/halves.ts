import type { WorkDay } from '@/domain/records/workDay';
import { withoutOvernightLinks } from '@/domain/workDays/joinOvernightShift';
import { readRecord } from '../companies/records';
import { isKey } from '../shared/callers';
import { database } from '../shared/firebase';

const placeOf = (pin: string, id: string) => `WorkDaysMaster/${pin}/${id}`;

/**
 * The second half of a night is edited through the first one. Where that is gone, or never was, it becomes a work day of its own:
 * else nobody could correct or delete it.
 */
export async function freeSecondHalf(pin: string, before: WorkDay | null, after: WorkDay | null): Promise<void> {
  const left = before?.overnightEndId !== after?.overnightEndId ? before?.overnightEndId : undefined;
  const id = after?.overnightStartId ? after.id : left;
  const half = id && isKey(id) && (await readRecord<WorkDay>(placeOf(pin, id)));
  if (!half || !half.overnightStartId) return;
  const { overnightStartId: firstId, employeeID } = half;
  const first = isKey(firstId) ? await readRecord<WorkDay>(placeOf(pin, firstId)) : null;
  if (first?.overnightEndId === id && first.employeeID === employeeID) return;
  await database
    .ref(placeOf(pin, id))
    .transaction(
      (stored: WorkDay | null) =>
        stored && { ...withoutOvernightLinks(stored), updatedAt: (stored.updatedAt ?? 0) + 1 },
    );
}
