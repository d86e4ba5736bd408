import { LinkMessageTypes } from '@/domain/constants';
import { addDays, dayjs, MINUTE_MS } from '@/domain/dates/dates';
import type { EditHistoryEntry, WorkDay } from '@/domain/records/workDay';
import { groupBy } from '@/domain/utils/collections';
import { formatHours } from '@/domain/utils/format';
import { getShiftId, joinOvernightShift } from '@/domain/workDays/joinOvernightShift';
import { ROUNDED_OFF } from '@/domain/workDays/limits';
import { replay, type Shift } from '@/domain/workDays/replay';
import { findCutClock, readFixedHours, readLog } from '@/domain/workDays/shiftLog';
import { isHalf } from '@/domain/workDays/workDayPaths';
import { MOST_AROUND } from '../days/lateHours';
import { readWorkDaysOf } from '../days/workDayMarks';
import { giveNotice } from '../outgoing/notices';
import { membersAmong, nameOf } from './readers';

/**
 * Tells somebody whose shift was over when a press of somebody else arrived late, and has taken hours from it. Her devices have
 * shown these, and hear only what becomes of their own presses.
 */
export async function noticeLostHours(pin: string, before: WorkDay | null, after: WorkDay | null): Promise<void> {
  if (!before || before.startDate || before.duration <= (after?.duration ?? 0)) return;
  const { employeeID, queryDate } = before;
  const around = { start: addDays(queryDate, -2), end: addDays(queryDate, 2) };
  const shifts = joinHalves(await readWorkDaysOf(`WorkDays/${pin}/${employeeID}`, pin, around));
  const shift = shifts.find(({ id }) => id === getShiftId(before));
  const late = shift ? findLate(before, shift) : [];
  const [press] = late;
  const size = shifts.reduce((sum, { editHistory }) => sum + 1 + (editHistory?.length ?? 0), 0);
  if (!shift || !press || size > MOST_AROUND) return;

  // What hours entered ahead have cut off from a clock is still a part of that.
  const standing = shifts.filter((one) => !findCutClock(one));
  const fixed = standing.flatMap((one) => readFixedHours({ shift: one, records: [one] }, shift));
  const worked = (known: readonly WorkDay[]) => countWorked(replay(readLog(known), fixed));
  const isLate = ({ timestamp }: EditHistoryEntry) => late.some((entry) => entry.timestamp === timestamp);
  const shown = shifts.map((one) => ({ ...one, editHistory: one.editHistory?.filter((entry) => !isLate(entry)) }));
  // They may only have gone over to another clock.
  const lost = worked(shown) - worked(shifts);
  const readers = lost > ROUNDED_OFF ? await membersAmong(pin, [employeeID], press.employeeId) : [];
  if (readers.length === 0) return;

  const date = shift.queryDate;
  const left = sumOf(shifts.filter((one) => one.queryDate === date).map(({ duration }) => duration));
  const name = await nameOf(pin, press.employeeId);
  const hours = `${dayjs(date).format('MMM D')} has ${write(left)} now, ${write(lost)} less than before`;
  const body = `${hours}: what ${name} had clocked for you arrived late. If you have worked longer, have it corrected.`;
  const notice = { company: pin, title: 'Check Your Hours', body, data: { type: LinkMessageTypes.hoursLost, date } };
  // The app shows it when it is opened, or at once.
  await giveNotice(`lost-${employeeID}-${press.timestamp}`, notice, readers, false);
}

/** What others have pressed for the owner of a shift since it was as `before`. */
const findLate = ({ employeeID, editHistory }: WorkDay, after: WorkDay): EditHistoryEntry[] =>
  (after.editHistory ?? []).filter(
    ({ event, employeeId, timestamp }) =>
      event && employeeId !== employeeID && !editHistory?.some((entry) => entry.timestamp === timestamp),
  );

const joinHalves = (records: readonly WorkDay[]): WorkDay[] =>
  [...groupBy(records, getShiftId).values()].flatMap(([one, twin]) =>
    one && isHalf(one) ? joinOvernightShift(one, twin ?? null) : (one ?? []),
  );

/** Without breaks: minutes that were typed count once, in however many parts their shift is. One that runs has no hours yet. */
function countWorked(shifts: readonly Shift[]): number {
  const typed = new Map(shifts.map(({ typed: one }) => [one?.at, one?.minutes ?? 0]));
  return Math.max(0, sumOf(shifts.map(lengthOf)) - sumOf([...typed.values()]) * MINUTE_MS);
}

function lengthOf({ start, end = start, breaks }: Shift): number {
  const rests = breaks.map((rest) => Math.max(0, Math.min(rest.end ?? 0, end) - Math.max(rest.start, start)));
  return Math.max(0, end - start - sumOf(rests));
}

const sumOf = (lengths: readonly number[]) => lengths.reduce((sum, length) => sum + length, 0);

const write = (length: number) => formatHours(length, (unit) => (unit === 'common:hour_single_letter' ? 'h' : 'm'));
