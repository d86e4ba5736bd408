import { instantOf } from '@/domain/dates/dates';
import { toMinutes } from '@/domain/pay/breakShares';
import type { WorkDay } from '@/domain/records/workDay';
import { CLOCKS_DIFFER } from '@/domain/workDays/limits';
import { endOf, startOf } from '@/domain/workDays/shiftSpan';
import type { ShiftEdit } from '../operations/planShift';
import { joinStored } from '../operations/storedShifts';
import { isOwn } from './account';
import type { Sent } from './sendWorkDay';

/** Why hours are not as their device has them, and what is said of it. */
export const HOURS_EVENTS = {
  refusal: 'work_day:problem_submitting_work_day',
  refusedDeletion: 'work_day:problem_deleting_work_day',
  deletion: 'work_day:overruled_by_correction',
  paidDeletion: 'work_day:overruled_by_payment',
  stop: 'work_day:no_longer_running',
  removal: 'work_day:overruled_by_deletion',
  ending: 'work_day:ended_by_others',
  end: 'work_day:overruled_message',
  sum: 'work_day:overruled_hours',
  earlierEnd: 'work_day:overruled_by_earlier_end',
  break: 'work_day:overruled_break',
  job: 'work_day:counts_for_other_job',
  payment: 'work_day:overruled_by_payment',
  entry: 'work_day:overruled_by_entry',
  typing: 'work_day:overruled_by_typing',
  remainder: 'work_day:overruled_beside',
  loss: 'work_day:overruled_other',
} as const;

export type HoursEvent = keyof typeof HOURS_EVENTS;

/** Hands on how a shift stands, null when nothing is left of it, and whose it is; with what there was `before` where less is left. */
export type TellHours = (shift: WorkDay | null, employeeId: string, event: HoursEvent, before?: WorkDay) => void;

/** Tells what an answer says of hours that its device could not know. */
export function tellAnswer(tell: TellHours, edit: ShiftEdit, sent: Sent, isLatest: boolean): void {
  const { saved, shortened = [], isElsewhere } = sent;
  const { edited } = edit;
  const { employeeID } = edited;
  const shift = joinStored(saved);
  const event = isLatest && !isElsewhere ? findOverruling(edit, shift) : undefined;
  for (const [before, after] of shortened) tell(after, employeeID, 'loss', before);
  if (shortened.length === 0) {
    if (event && shift) tell(shift, employeeID, event);
    else if (event) tell(null, employeeID, event, edited);
    else if (shift && isOtherJob(edit, shift)) tell(shift, employeeID, 'job');
  }
  // A note or another job changes no hours, but the clock may have been ended before it has arrived.
  if (isLatest && !event && edited.startDate) tellEnded(tell, shift);
}

/** Who has clocked in herself, and works on, sees nothing but that her clock is gone. */
export function tellEnded(tell: TellHours, shift: WorkDay | undefined): void {
  if (shift && isOwn(shift.employeeID) && isEndedByOthers(shift)) tell(shift, shift.employeeID, 'ending');
}

/** When somebody else has clocked out too, later than the shift ends now. */
export function findLaterEnd(shift: WorkDay): string | undefined {
  const end = instantOf(endOf(shift));
  const ends = (shift.editHistory ?? []).filter(({ event, clock }) => event === 'endingTimer' && clock === shift.id);
  if (!ends.some(({ time }) => instantOf(time) === end)) return undefined;
  return ends.find(({ time }) => instantOf(time) - end >= CLOCKS_DIFFER)?.time ?? undefined;
}

/** Whether other hours stand for the beginning of a clock. */
function beginsLater(shift: WorkDay): boolean {
  const { id, editHistory = [] } = shift;
  const pressed = editHistory?.find(({ event, clock }) => event === 'startingTimer' && clock === id);
  const isCorrected = editHistory?.some(({ set }) => set?.startTime);
  return Boolean(pressed && !isCorrected && instantOf(pressed.begin ?? pressed.time) < instantOf(startOf(shift)));
}

/** Whether somebody else has ended the clock that its owner has begun, or followed it with another one. */
function isEndedByOthers({ employeeID, startDate, editHistory }: WorkDay): boolean {
  const presses = editHistory?.filter(({ event }) => event === 'startingTimer' || event === 'endingTimer') ?? [];
  const own = presses.findLast(({ employeeId }) => employeeId === employeeID);
  return !startDate && own?.event === 'startingTimer' && own !== presses.at(-1);
}

/** Whether somebody has chosen another job for a clock, not knowing that it was over: they may have meant the next one. */
const isOtherJob = ({ opened, edited }: ShiftEdit, { jobId }: WorkDay): boolean =>
  Boolean(opened?.startDate && !edited.startDate && edited.jobId && jobId && jobId !== edited.jobId);

/** What has kept a press from changing the hours of a `shift`, or has changed more than its device could know. */
export function findOverruling({ opened, edited }: ShiftEdit, shift: WorkDay | undefined): HoursEvent | undefined {
  const isPress = (edited.editHistory?.length ?? 0) > (opened?.editHistory?.length ?? 0);
  if (!isPress) return undefined;
  if (!shift) return edited.startDate ? 'stop' : 'removal';
  const { startTime, endTime, duration, paid } = shift;
  if (!shift.timerStart) {
    const isSame = edited.duration === duration && (edited.jobId || shift.jobId) === shift.jobId;
    return isSame ? undefined : paid ? 'payment' : 'entry';
  }
  const later = findLaterEnd(shift);
  // Whoever leaves before the earliest start has no hours.
  const end = Math.max(instantOf(edited.startTime), instantOf(edited.endTime));
  const isAsPressed =
    !startTime && !paid
      ? edited.startDate || duration >= edited.duration
      : !endTime || (!beginsLater(shift) && !edited.startDate && end === instantOf(endTime));
  // It still runs, or has the hours that were pressed.
  if (shift.startDate || (isAsPressed && !(later && !edited.startDate))) {
    const typed = edited.editHistory?.findLast(({ event }) => event === 'endingTimer')?.set?.lunchTime;
    const isOther = toMinutes(edited.lunchTime) !== toMinutes(shift.lunchTime);
    return !shift.startDate && typed && isOther ? 'break' : undefined;
  }
  if (paid && !isAsPressed) return 'payment';
  if (duration === 0) return 'typing';
  if (later) return 'earlierEnd';
  if (!startTime) return 'sum';
  return beginsLater(shift) ? 'remainder' : 'end';
}
