import { instantOf } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import type { ShiftEdit } from '../operations/planShift';
import { joinStored } from '../operations/storedShifts';

/** The shift whose hours stand when a press came too late to change them; null when nothing is left of it. */
export function findOverruling({ opened, edited }: ShiftEdit, saved: readonly WorkDay[]): WorkDay | null | undefined {
  const shift = joinStored(saved);
  const isPress = (edited.editHistory?.length ?? 0) > (opened?.editHistory?.length ?? 0);
  if (!isPress) return undefined;
  if (!shift) return null;
  if (!shift.timerStart) {
    const isSame = edited.duration === shift.duration && (edited.jobId || shift.jobId) === shift.jobId;
    return isSame ? undefined : shift;
  }
  if (!shift.startTime && !shift.paid) {
    const isOver = !edited.startDate && !shift.startDate;
    return isOver && shift.duration < edited.duration ? shift : undefined;
  }
  // It still runs.
  if (!shift.endTime) return undefined;
  // Whoever leaves before the earliest start has no hours.
  const end = Math.max(instantOf(edited.startTime), instantOf(edited.endTime));
  return edited.startDate || end !== instantOf(shift.endTime) ? shift : undefined;
}
