import { HOUR_MS, instantOf, MINUTE_MS, parseTime } from '@/domain/dates/dates';
import { type Company, NO_COMPANY } from '@/domain/records/company';
import type { EditHistoryEntry, WorkDay, WorkDayBreak, WorkDayTimer } from '@/domain/records/workDay';
import { toMinutes } from '@/domain/pay/breakShares';
import { changedFields } from '@/domain/utils/mergeChanges';
import { deriveId } from '@/domain/workDays/derivedIds';
import { splitTaskRuns } from '@/domain/workDays/overnightTasks';
import { getHalfIds } from '@/domain/workDays/splitOvernightShift';
import { readCompany } from '@/features/account';
import { inTurn, isForgotten, type PastTurn, type Turn } from '@/services/server/inTurn';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { began, ended, keepClockOut, ranTogether } from '../operations/mergeClockIns';
import { isSameTime } from '../operations/mergeBreaks';
import { refile } from '../operations/payMarks';
import { getWorkDayTimer, isAnyTaken } from '../operations/readWorkDays';
import {
  findWorkDay,
  joinStored,
  keepOffOthers,
  placesOf,
  planShift,
  type ShiftEdit,
  writeWorkDays,
} from '../operations/workDayApi';
import {
  areHoursSet,
  beginAtWork,
  CLOCKS_DIFFER,
  countOnce,
  endWhereLeft,
  findEarlyPress,
  findRests,
  isAtWork,
  isLeftAfter,
  isNew,
  isPaid,
  isSameShift,
  isSetByHand,
  isTyped,
  joinClocks,
  leaveEnd,
  LONGEST_SHIFT,
  passBreaksOn,
  sharesHours,
  type StoredShift,
  takeOver,
} from './countOnce';
import { findOtherClocks } from './otherClocks';

export interface Sent {
  /** The version that has arrived. */
  edited: WorkDay;
  /** How the work day stands now: in two records when it was split, in none when somebody deleted it. */
  saved: WorkDay[];
  /** That of the clock-in: a restored backup may hold the clock without what was pressed later. */
  turn?: PastTurn;
}

/** What an event makes of the records of one person. */
interface Plan {
  /** Those of the sent work day. */
  saved: WorkDay[];
  replaced: readonly WorkDay[];
  /** Other shifts that it changes. */
  others?: WorkDay[];
  /** The work day's id, when it became part of another shift or its own is taken. */
  id?: string;
}

/**
 * Sends what a device has kept of a work day; once, however often it is asked to. When one of the versions that were `sent`
 * before has arrived, the answer is that of the latest such one, and what has happened since is still to be sent. The answer has
 * another id when the work day became part of a shift that was clocked at the same time, or was given to somebody else.
 * `lastTurn` tells a server that was set back from one where somebody has deleted the work day. Resolves to nothing when the
 * device knew more before anything had arrived: an older version would seem to say that nothing has happened since.
 */
export function sendWorkDay(
  next: ShiftEdit,
  sent: readonly WorkDay[],
  isLatest: () => boolean,
  lastTurn?: PastTurn,
): Promise<Sent | undefined> {
  const { opened, edited } = next;
  const { company: pin = '', employeeID, id } = edited;
  const employeeIds = [employeeID, opened?.employeeID ?? employeeID];
  const work = async (turn: Turn): Promise<Sent | undefined> => {
    for (const version of sent.toReversed()) {
      const arrived = turn.recall(nameOf(version));
      if (!arrived) continue;
      const saved = await findWorkDay(pin, { ...version, id: arrived.outcome || id });
      return { edited: version, saved, turn: opened?.startDate ? undefined : arrived.turn };
    }
    // A write that was on its way when the line broke may be refused hours later.
    if (!isLatest()) return undefined;
    const [found, stored, timer] = await Promise.all([
      readCompany(pin),
      findWorkDay(pin, edited),
      getWorkDayTimer(pin, employeeID),
    ]);
    const company = found ?? { ...NO_COMPANY, pin };
    const isUnknown = stored.length === 0 && (!opened || (lastTurn && (await withTimeLimit(isForgotten(lastTurn)))));
    const edit = { ...next, opened: isUnknown ? undefined : latestOf(opened, stored) };
    const { replaced, id: newId, ...planned } = await plan(company, stored, edit, timer);
    const saved = await keepOffOthers(company, replaced, planned.saved);
    const others = await keepOffOthers(company, replaced, planned.others ?? []);
    const written = await writeWorkDays(turn, pin, replaced, [...saved, ...others], newId);
    return { edited, saved, turn: edit.opened?.startDate ? undefined : written };
  };
  const records = [`Companies/${pin}`, ...placesOf(pin, [edited])];
  return inTurn(pin, employeeIds, nameOf(edited), work, records);
}

/**
 * What a change of a clock is laid over. Each version is later than the one before. If an older one runs than this device has
 * seen, a backup was restored, and nobody else has changed it since.
 */
function latestOf(opened: ShiftEdit['opened'], [stored]: readonly WorkDay[]): ShiftEdit['opened'] {
  const isSetBack = opened?.startDate && stored?.startDate && (stored.updatedAt ?? 0) < (opened.updatedAt ?? 0);
  return isSetBack ? stored : opened;
}

const nameOf = ({ id, updatedAt, submittedBy }: WorkDay) => `${id} ${updatedAt} ${submittedBy}`;

function plan(company: Company, stored: WorkDay[], edit: ShiftEdit, timer: WorkDayTimer | null): Plan | Promise<Plan> {
  if (startsClock(stored, edit)) return planClockIn(company, stored, edit, timer);
  const isOver = edit.opened?.startDate && !stored.some(({ startDate }) => startDate);
  const isGone = stored.length === 0;
  if (isGone || (isOver && !tellsEnd(stored, edit))) return planLateChange(company, stored, edit, timer);
  const shift = isOver && joinStored(stored);
  return { saved: planShift(company, stored, edit, shift ? reopenEnd(shift, edit) : undefined), replaced: stored };
}

function startsClock(stored: readonly WorkDay[], { opened, edited }: ShiftEdit): boolean {
  return opened ? !opened.startDate && opened.timerStart !== edited.timerStart : stored.length === 0;
}

/** A clock that the server did not know: the hours that it has in common with others count once. */
async function planClockIn(
  company: Company,
  stored: readonly WorkDay[],
  clocked: ShiftEdit,
  timer: WorkDayTimer | null,
): Promise<Plan> {
  const { pin } = company;
  const { id } = clocked.edited;
  const early = findEarlyPress(company, clocked.edited);
  const found = await findOtherClocks(pin, clocked.edited, timer, Boolean(early));
  const begun = beginAtWork(company, clocked.edited, shiftsOf(found));
  // What has ended by then never changes a clock that has just begun.
  const clocks = isNew(clocked.edited, early?.ms) ? found.filter(({ shift }) => shift.startDate) : found;
  const shifts = shiftsOf(clocks);
  let edit = { ...clocked, edited: endWhereLeft(begun, clocks) };
  let { edited } = edit;
  const isSet = isSetByHand(edited, shifts);
  let joined: Pick<Plan, 'saved' | 'id'> | undefined;
  const replaced = [...stored];
  const others: WorkDay[] = [];
  for (const { shift: found, records } of clocks) {
    const shift = joined || areHoursSet(found, records) ? found : beginAtWork(company, found, [edited]);
    const clock = { shift, records };
    replaced.push(...records);
    if (!sharesHours(edit.edited, shift) && !isLeftAfter(shift, edit.edited)) {
      const [earlier, next] = passBreaksOn(clock, edited);
      edited = next;
      others.push(...changeClock(company, records, earlier, edited));
      continue;
    }
    const [rest, earlier] = isTyped(shift) && !isSet ? findRests({ ...edit, edited }, shift) : [];
    if (joined || !sharesHours(edited, shift)) {
      others.push(...changeClock(company, records, takeOver(clock, edit.edited, edit.unlistedBreaks), edited));
    } else if (rest) {
      const first = earlier && { ...earlier, id: deriveId(id, `before ${shift.id}`), notes: null };
      others.push(...records, ...(first ? planShift(company, [], { edited: first }) : []));
      edited = rest;
    } else if (isSameShift(edited, clock)) {
      const { run, rest } = takeRun(company, stored, { ...edit, edited });
      joined = {
        saved: refile(company, records, withStoredTimes(records, joinClocks(clock, run, edit.unlistedBreaks))),
        id: shift.id,
      };
      others.push(...rest);
    } else {
      const [first, second] = countOnce({ ...edit, edited }, clock);
      edited = first.id === id ? first : second;
      others.push(...changeClock(company, records, first.id === id ? second : first, edited));
    }
    edit = leaveBreaks(edit, shift);
  }
  if (joined) return { ...joined, replaced, others };
  if (isPaid(stored)) {
    // Without clock times a finished day can be clocked into again. Its new hours are due, those that were paid are not.
    const { run, rest } = takeRun(company, stored, { ...edit, edited });
    const runId = deriveId(id, `run ${run.timerStart}`);
    const saved = planShift(company, [], { edited: { ...run, id: runId } });
    return { saved, replaced, others: [...others, ...rest], id: runId };
  }
  // A finished day can be clocked into again, also when it was given to somebody else meanwhile: its id is taken then.
  const isTaken = edit.opened && stored.length === 0 && (await isAnyTaken(pin, [id, ...getHalfIds(id)]));
  const newId = isTaken ? deriveId(id, 'kept') : undefined;
  const saved = planShift(company, stored, { ...edit, edited: { ...edited, id: newId ?? id } });
  return { saved, replaced, others, id: newId };
}

/** Typed hours may have been read by another clock, to be compared. They stay as they were written. */
function withStoredTimes(records: readonly WorkDay[], shift: WorkDay): WorkDay {
  const stored = joinStored(records);
  if (!stored?.startTime || !isTyped(stored)) return shift;
  const { startTime, endTime, breaks } = stored;
  return { ...shift, startTime, endTime, breaks };
}

const shiftsOf = (clocks: readonly StoredShift[]) => clocks.map(({ shift }) => shift);

/** What an arriving work day makes of another one. Its halves may have been saved by several people: who changes both signs both. */
function changeClock(company: Company, records: WorkDay[], changed: WorkDay, { submittedBy }: WorkDay): WorkDay[] {
  const next = withStoredTimes(records, changed);
  const shift = joinStored(records) ?? next;
  if (Object.keys(changedFields(shift, next)).length === 0) return records;
  const updatedAt = Math.max(next.updatedAt ?? 0, (shift.updatedAt ?? 0) + 1);
  return refile(company, records, { ...next, submittedBy, updatedAt });
}

/** A finished day that was clocked into again keeps the hours that it had: only the new run leaves it. */
function takeRun(company: Company, stored: readonly WorkDay[], { opened, edited }: ShiftEdit) {
  if (!opened) return { run: edited, rest: [] };
  const tasks = edited.tasks?.filter(({ id }) => !opened.tasks?.some((task) => task.id === id));
  const editHistory = edited.editHistory?.slice(opened.editHistory?.length);
  const { notes, updatedAt } = edited;
  return {
    run: { ...edited, duration: edited.duration - opened.duration, tasks, notes: null, editHistory },
    // Somebody may have deleted it meanwhile.
    rest: stored.length > 0 ? planShift(company, stored, { opened, edited: { ...opened, notes, updatedAt } }) : [],
  };
}

/** Where nobody has set or pressed the end of a shift, a clock-out tells it, however long that was on its way. */
function tellsEnd(stored: readonly WorkDay[], edit: ShiftEdit): boolean {
  const shift = joinStored(stored);
  if (!shift || areHoursSet(shift, stored)) return false;
  // Whoever has pressed something in between was back at work, though no clock-in tells it.
  const { employeeID, timerEnd } = edit.edited;
  const [left, end] = [instantOf(timerEnd) + CLOCKS_DIFFER, ended(shift)];
  const isBack = shift.editHistory?.some(
    ({ employeeId, timestamp }) => employeeId === employeeID && left < timestamp && timestamp < end,
  );
  const isOpen = !shift.timerEnd || (hadLeft(shift, edit) && !isBack && isPressedEnd(shift));
  return isOpen && ended(edit.edited) < ended(shift);
}

/**
 * Whoever clocks somebody else out may not know that she has left before, and is at work on another clock. Her own clock-out
 * counts then, unless the later one is hers, too.
 */
function hadLeft({ editHistory, timerEnd }: WorkDay, { edited }: ShiftEdit): boolean {
  const { employeeID, submittedBy } = edited;
  const [left, end] = [instantOf(edited.timerEnd), instantOf(timerEnd)];
  const distance = ({ timestamp }: EditHistoryEntry) => Math.abs(timestamp - end);
  const press = editHistory?.toSorted((one, other) => distance(one) - distance(other))[0];
  return left > 0 && left < end && submittedBy === employeeID && press?.employeeId !== employeeID;
}

/** A stored shift for a clock-out that tells its end: nobody has pressed it, and neither a task nor a break lasts beyond. */
function reopenEnd(shift: WorkDay, { opened, edited: { endTime, timerEnd } }: ShiftEdit): WorkDay {
  const end = parseTime(endTime ?? timerEnd);
  const tasks = end && shift.tasks ? splitTaskRuns(shift.tasks, end, Infinity)[0] : shift.tasks;
  const { lunchStartDate, lunchTime } = opened && end && hasRestedUntil(end.ms, opened, shift) ? opened : shift;
  return { ...shift, timerEnd: null, tasks, lunchStartDate, lunchTime };
}

/** Whether a break in minutes was only ended after a time. Somebody may have corrected them, or ended it before. */
function hasRestedUntil(time: number, opened: WorkDay, { breaks, lunchTime }: WorkDay): boolean {
  if (!opened.lunchStartDate || breaks?.length) return false;
  const minutes = toMinutes(lunchTime) - toMinutes(opened.lunchTime);
  return instantOf(opened.lunchStartDate) + minutes * MINUTE_MS >= time;
}

/** An end that somebody has entered was saved at another time. Where hours alone are, it is they that are corrected. */
function isPressedEnd(shift: WorkDay): boolean {
  const end = ended(shift);
  const since = shift.editHistory?.filter(({ timestamp }) => timestamp > end - CLOCKS_DIFFER) ?? [];
  const isPress = ({ timestamp }: EditHistoryEntry) => timestamp < end + CLOCKS_DIFFER;
  return end === instantOf(shift.timerEnd) && since.some(isPress) && (Boolean(shift.endTime) || since.length === 1);
}

/** A long lunch or an errand; who stays away for longer has gone home. */
const LONGEST_REST = 2 * HOUR_MS;

/**
 * A shift that others have ended, deleted or given to somebody else stays so. What the device did since was meant for the
 * clock that ran by then.
 */
async function planLateChange(
  company: Company,
  stored: readonly WorkDay[],
  edit: ShiftEdit,
  timer: WorkDayTimer | null,
): Promise<Plan> {
  const { edited } = edit;
  const shift = joinStored(stored);
  let since = edit;
  if (shift) {
    const end = shift.endTime ?? shift.timerEnd;
    since = leaveBreaks({ ...edit, edited: { ...edited, startTime: end, startDate: edited.startDate && end } }, shift);
  }
  const isOpen = (clock: WorkDay) => !clock.timerEnd || (shift && !shift.timerEnd);
  const found = await findOtherClocks(company.pin, since.edited, timer);
  // Whoever ends a clock for somebody else does not mean one with which she has come back to work since.
  const isMeant = (clock: WorkDay) => {
    if (edited.submittedBy === edited.employeeID) return true;
    const others = [shift ?? edited, ...shiftsOf(found).filter((other) => other !== clock)];
    const start = Math.max(began(clock), began(edited));
    return start - began(edited) <= LONGEST_SHIFT && isAtWork(others, start, LONGEST_REST);
  };
  const clocks = found.filter(
    ({ shift: clock }) =>
      isOpen(clock) && isMeant(clock) && (ranTogether(since.edited, clock) || isLeftAfter(clock, edited)),
  );
  const others = clocks.flatMap((clock) => {
    const next = takeOver(clock, since.edited, since.unlistedBreaks);
    since = leaveBreaks(since, clock.shift);
    return changeClock(company, clock.records, next, edited);
  });
  const replaced = [...stored, ...clocks.flatMap(({ records }) => records)];
  if (!shift) return { saved: [], replaced, others };
  const isLeftBefore = hadLeft(shift, edit);
  const heard = stored.map((record) => {
    const endTime = record.endTime ?? record.timerEnd;
    return keepClockOut(isLeftBefore ? { ...record, endTime, timerEnd: null } : record, edited);
  });
  const saved = planShift(company, heard, leaveEnd(heard, edit), reopenBreak(joinStored(heard), edit));
  return { saved, replaced, others };
}

/** Who was back from her break rests no longer than she did, where that has ended with the shift. */
function reopenBreak(shift: WorkDay | undefined, { opened, edited }: ShiftEdit): WorkDay | undefined {
  const isBack = opened && !isSameTime(edited.lunchStartDate, opened.lunchStartDate);
  if (!shift || !isBack || shift.paid || isTyped(shift) || !hasRestedUntil(ended(shift), opened, shift)) return shift;
  const { lunchStartDate } = opened;
  const rest = (ended(shift) - instantOf(lunchStartDate)) / MINUTE_MS;
  return rest > 0 ? { ...shift, lunchStartDate, lunchTime: String(toMinutes(shift.lunchTime) - rest) } : shift;
}

/** Whoever clocks out ends her break too, also when another device goes on with it. */
function leaveBreaks<Edit extends ShiftEdit>(edit: Edit, shift: WorkDay): Edit {
  if (!shift.timerEnd) return edit;
  const isSince = ({ startTime }: WorkDayBreak) => instantOf(startTime) >= ended(shift);
  const { edited, unlistedBreaks } = edit;
  const breaks = edited.breaks?.filter(isSince);
  return { ...edit, edited: { ...edited, breaks }, unlistedBreaks: unlistedBreaks?.filter(isSince) };
}
