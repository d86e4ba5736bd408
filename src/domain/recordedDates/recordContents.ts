import { recordHasTimeOff } from './dayChecks';
import type { RecordedDate } from '../records/recordedDate';

/** A record without people is not kept, whatever else it still holds. */
export function recordIsEmpty(record: RecordedDate): boolean {
  return !hasEntries(record.user) && !hasEntries(record.schedule?.user);
}

export function recordedDateHasTimeOff(record: RecordedDate | null | undefined): boolean {
  return recordHasTimeOff(record);
}

function hasEntries(map: object | undefined): boolean {
  return Object.keys(map ?? {}).length > 0;
}
