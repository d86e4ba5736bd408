import { changedFields } from '@/domain/utils/mergeChanges';
import { type Company, NO_COMPANY } from '@/domain/records/company';
import type { WorkDay, WorkDayTimer } from '@/domain/records/workDay';
import { deriveId } from '@/domain/workDays/derivedIds';
import { getHalfIds } from '@/domain/workDays/splitOvernightShift';
import { readCompany } from '@/features/account';
import { inTurn } from '@/services/server/inTurn';
import { refile } from '../operations/payMarks';
import { getWorkDay, getWorkDayTimer, isAnyRefused } from '../operations/readWorkDays';
import { findWorkDay, planShift, type ShiftEdit, writeWorkDays } from '../operations/workDayApi';
import { isHalf } from '../operations/workDayPaths';
import { clockOut, cutAtEnd, findBegunSince } from './lateClockOut';
import { findParallelShifts, joinParallelShift } from './parallelShifts';

/**
 * Sends what a device has kept of a work day; once, however often it is asked to. Resolves to how it stands then: in two
 * records when it was split, in none when somebody deleted it and the change has no hours to keep, and under another id when
 * it became part of a shift that somebody else has clocked at the same time, or was given to somebody else. `isSameShift`
 * tells whether a running one is such a shift.
 */
export function sendWorkDay(edit: ShiftEdit, isSameShift: (timer: WorkDayTimer) => boolean): Promise<WorkDay[]> {
  const { opened, edited } = edit;
  const { company: pin = '', employeeID, id, updatedAt } = edited;
  const employeeIds = [employeeID, opened?.employeeID ?? employeeID];
  return inTurn(pin, employeeIds, `${id} ${updatedAt} ${edited.submittedBy}`, async (turn) => {
    if (turn.arrived !== undefined) return findWorkDay(pin, { ...edited, id: turn.arrived || id });
    const [found, stored, timer] = await Promise.all([
      readCompany(pin),
      findWorkDay(pin, edited),
      getWorkDayTimer(pin, employeeID),
    ]);
    const company = found ?? { ...NO_COMPANY, pin };
    if (stored.length === 0 && opened && (isHalf(edited) || !changesHours(opened, edited))) return [];

    const isNewClock = startsClock(stored, edit);
    const isSecondClock = isNewClock && timer && timer.id !== id && isSameShift(timer);
    const running = isSecondClock ? await getWorkDay(pin, timer.id) : null;
    const others = isNewClock ? await findParallelShifts(pin, edited) : [];
    if (running?.startDate) others.push({ shift: running, records: [running] });
    if (others.length > 0) {
      const { run, rest } = takeRun(company, stored, edit);
      const merged = others.reduce((arriving, other) => joinParallelShift(other, arriving), run);
      const records = others.flatMap((other) => other.records);
      const saved = refile(company, records, merged);
      await writeWorkDays(turn, pin, [...records, ...stored], [...saved, ...rest], merged.id);
      return saved;
    }
    const begunSince = await findBegunSince(pin, stored, edit);
    if (begunSince.length > 0) {
      // This shift stays as it was ended. What the device did since was meant for the clock that ran by then.
      const saved = planShift(company, stored, { ...edit, edited: cutAtEnd(edited, stored) });
      const clocks = begunSince.filter(({ startDate }) => startDate);
      const stopped = clocks.flatMap((clock) =>
        planShift(company, [clock], { edited: clockOut(company, clock, edit) }),
      );
      await writeWorkDays(turn, pin, [...stored, ...clocks], [...saved, ...stopped]);
      return saved;
    }
    // Hours that outlast a deletion also outlast a move to another employee, but their id is taken then.
    const isTaken = opened && stored.length === 0 && (await isAnyRefused(pin, [id, ...getHalfIds(id)]));
    const newId = isTaken ? deriveId(id, 'kept') : undefined;
    const saved = planShift(company, stored, { ...edit, edited: { ...edited, id: newId ?? id } });
    await writeWorkDays(turn, pin, stored, saved, newId);
    return saved;
  });
}

function startsClock(stored: readonly WorkDay[], { opened, edited }: ShiftEdit): boolean {
  if (stored.length === 0) return true;
  return Boolean(opened && !opened.startDate && opened.timerStart !== edited.timerStart);
}

/** A finished day that was clocked into again keeps the hours that it had: only the new run leaves it. */
function takeRun(company: Company, stored: readonly WorkDay[], { opened, edited }: ShiftEdit) {
  if (!opened || stored.length === 0) return { run: edited, rest: [] };
  const tasks = edited.tasks?.filter(({ id }) => !opened.tasks?.some((task) => task.id === id));
  const { notes, updatedAt } = edited;
  return {
    run: { ...edited, duration: edited.duration - opened.duration, tasks, notes: null, editHistory: null },
    rest: planShift(company, stored, { opened, edited: { ...opened, notes, updatedAt } }),
  };
}

const HOURS = ['startDate', 'startTime', 'endTime', 'duration', 'lunchStartDate', 'lunchTime', 'breaks'];

const changesHours = (base: WorkDay, workDay: WorkDay) =>
  HOURS.some((field) => Object.hasOwn(changedFields(base, workDay), field));
