import { instantOf } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { CLOCKS_DIFFER } from '@/domain/workDays/limits';
import { endOf, startOf } from '@/domain/workDays/shiftSpan';
import type { ShiftEdit } from '../operations/planShift';
import { joinStored } from '../operations/storedShifts';

/** When somebody else has clocked out too, later than the shift ends now. */
export function findLaterEnd(shift: WorkDay): string | undefined {
  const end = instantOf(endOf(shift));
  const ends = (shift.editHistory ?? []).filter(({ event, clock }) => event === 'endingTimer' && clock === shift.id);
  if (!ends.some(({ time }) => instantOf(time) === end)) return undefined;
  return ends.find(({ time }) => instantOf(time) - end >= CLOCKS_DIFFER)?.time ?? undefined;
}

/** Whether other hours stand for the beginning of a clock. */
export function beginsLater(shift: WorkDay): boolean {
  const { id, editHistory = [] } = shift;
  const pressed = editHistory?.find(({ event, clock }) => event === 'startingTimer' && clock === id);
  const isCorrected = editHistory?.some(({ set }) => set?.startTime);
  return Boolean(pressed && !isCorrected && instantOf(pressed.begin ?? pressed.time) < instantOf(startOf(shift)));
}

/** Whether somebody else has ended the clock that its owner has begun, or followed it with another one. */
export function isEndedByOthers({ employeeID, startDate, editHistory }: WorkDay): boolean {
  const presses = editHistory?.filter(({ event }) => event === 'startingTimer' || event === 'endingTimer') ?? [];
  const own = presses.findLast(({ employeeId }) => employeeId === employeeID);
  return !startDate && own?.event === 'startingTimer' && own !== presses.at(-1);
}

/** The shift when somebody has chosen another job for its clock, not knowing that it was over: they may have meant the next one. */
export function findOtherJob({ opened, edited }: ShiftEdit, saved: readonly WorkDay[]): WorkDay | undefined {
  const shift = joinStored(saved);
  const isEnd = opened?.startDate && !edited.startDate;
  return isEnd && edited.jobId && shift?.jobId && shift.jobId !== edited.jobId ? shift : undefined;
}

/**
 * The shift whose hours stand when a press came too late to change them, or has changed more than its device could know; null when
 * nothing is left of it.
 */
export function findOverruling({ opened, edited }: ShiftEdit, saved: readonly WorkDay[]): WorkDay | null | undefined {
  const shift = joinStored(saved);
  const isPress = (edited.editHistory?.length ?? 0) > (opened?.editHistory?.length ?? 0);
  if (!isPress) return undefined;
  if (!shift) return null;
  if (!shift.timerStart) {
    const isSame = edited.duration === shift.duration && (edited.jobId || shift.jobId) === shift.jobId;
    return isSame ? undefined : shift;
  }
  // It still runs.
  if (shift.startDate) return undefined;
  if (!edited.startDate && findLaterEnd(shift)) return shift;
  if (!shift.startTime && !shift.paid) {
    return !edited.startDate && shift.duration < edited.duration ? shift : undefined;
  }
  if (!shift.endTime) return undefined;
  if (beginsLater(shift)) return shift;
  // Whoever leaves before the earliest start has no hours.
  const end = Math.max(instantOf(edited.startTime), instantOf(edited.endTime));
  return edited.startDate || end !== instantOf(shift.endTime) ? shift : undefined;
}
