import { ref } from 'firebase/database';
import type { WorkDay } from '@/domain/records/workDay';
import { leaveOutOthers } from '@/domain/workDays/joinOvernightShift';
import { getHalfIds } from '@/domain/workDays/splitOvernightShift';
import { withLists } from '@/domain/utils/storedLists';
import { database } from '@/services/firebase/database';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';

/** Tells a list anew whenever one of its running work days changes, is split into halves or is deleted. */
export function followRunningWorkDays(
  pin: string,
  workDays: readonly WorkDay[],
  onChange: (workDays: WorkDay[]) => void,
): Stop {
  const stored = new Map<string, WorkDay | null>();
  const asStored = (workDay: WorkDay): WorkDay[] => {
    const ids = idsOf(workDay);
    if (ids.length === 0 || !ids.every((id) => stored.has(id))) return [workDay];
    const found = ids.flatMap((id) => stored.get(id) ?? []);
    const records = leaveOutOthers(found, [workDay.employeeID]);
    // One that was begun without a connection is not gone: it has not arrived yet.
    return records.length === 0 && workDay.offline ? [workDay] : records;
  };
  const stops = workDays.flatMap(idsOf).map((id) =>
    addRealtimeListener(
      uniqueListenerId('running-work-day'),
      ref(database(), `WorkDaysMaster/${pin}/${id}`),
      (snapshot) => {
        stored.set(id, withLists(snapshot.val()));
        onChange(workDays.flatMap(asStored));
      },
    ),
  );
  return () => stops.forEach((stop) => stop());
}

const idsOf = ({ id, startDate }: WorkDay): string[] => (startDate ? [id, ...getHalfIds(id)] : []);
