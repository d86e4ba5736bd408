import { instantOf, MINUTE_MS, startOfMinute } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';

// Where hours alone are recorded, a saved day can run again, also on two devices at once. Each run adds to the hours that stand by
// then; minutes that both devices have clocked count once.

interface Run {
  start: number;
  /** Infinity while it lasts. */
  end: number;
}

const toMinute = (ms: number) => startOfMinute({ ms, offset: 0 }).ms;

const NO_RUN: Run = { start: Infinity, end: -Infinity };

/** So far rounding changes the length of a run. */
const MOST_ROUNDED = 15 * MINUTE_MS;

/** The clock and the hours of a saved day that was `edited` by running again. */
export function mergeRuns(stored: WorkDay, opened: WorkDay, edited: WorkDay): Partial<WorkDay> {
  const press = pressesSince(opened, edited).at(-1);
  if (press && pressesSince(opened, stored).includes(press)) {
    // The answer was lost, and the device tries again.
    const { startDate, timerStart, endTime, timerEnd, duration } = stored;
    return { startDate, timerStart, endTime, timerEnd, duration };
  }
  const [theirs, ours] = [findRuns(opened, stored), findRuns(opened, edited)];
  const entered = findEntered(opened, stored, theirs);
  const theirEnd = endClock(theirs, ours);
  const ended = theirEnd + endClock(ours, theirs);
  const counted = [{ start: -Infinity, end: entered }, ...theirs.filter(({ start }) => start >= entered)];
  const overlap = ours
    .filter(({ end }) => end < Infinity)
    .flatMap((run) => counted.map(({ start, end }) => Math.min(end, run.end) - Math.max(start, run.start)))
    .reduce((sum, length) => sum + Math.max(0, length), 0);
  // Hours stand for no more than they have added.
  const common = Math.min(overlap, Math.max(0, stored.duration - opened.duration + theirEnd));

  const [their = NO_RUN, our = NO_RUN] = [theirs.at(-1), ours.at(-1)];
  const isOurs = our.end === their.end ? our.start < their.start : our.end > their.end;
  const { timerStart } = isOurs ? edited : stored;
  const { endTime, timerEnd } = instantOf(edited.timerEnd) < instantOf(stored.timerEnd) ? stored : edited;
  const isRunning = Math.max(our.end, their.end) === Infinity;
  return {
    startDate: isRunning ? timerStart : null,
    timerStart,
    endTime: isRunning ? null : endTime,
    timerEnd,
    duration: stored.duration + edited.duration - opened.duration + ended - common,
  };
}

/** What runs have added to a saved day since it was opened. Somebody may have taken that back. */
export function clockedSince(opened: WorkDay, stored: WorkDay, typed: WorkDay): number {
  // A clock that was on its way can have become part of the hours.
  if (instantOf(stored.timerStart) < instantOf(opened.timerEnd)) return 0;
  // What was typed stands already where its answer was lost.
  const isTyped = stored.submittedBy === typed.submittedBy && typed.duration < opened.duration;
  const added = stored.duration - (isTyped ? typed : opened).duration;
  return Math.max(0, Math.min(sumRuns(findRuns(opened, stored)), added));
}

/** Without one that lasts. */
const sumRuns = (runs: readonly Run[]): number =>
  runs.reduce((sum, { start, end }) => (end < Infinity ? sum + end - start : sum), 0);

/** The last run as it counts, and those before it by their presses. */
function findRuns(opened: WorkDay, workDay: WorkDay): Run[] {
  const { startDate, timerStart, endTime, timerEnd } = workDay;
  if (timerStart === opened.timerStart) return [];
  const presses = pressesSince(opened, workDay)
    .slice(0, startDate ? -1 : -2)
    .map(toMinute);
  const earlier = presses.flatMap((end, index) => (index % 2 ? { start: presses[index - 1] ?? end, end } : []));
  return [...earlier, { start: instantOf(timerStart), end: startDate ? Infinity : instantOf(endTime ?? timerEnd) }];
}

/** Until when the hours were entered: they stand for all that was clocked by then. */
function findEntered(opened: WorkDay, stored: WorkDay, runs: readonly Run[]): number {
  const isEntered = Math.abs(stored.duration - opened.duration - sumRuns(runs)) > runs.length * MOST_ROUNDED;
  if (!isEntered) return -Infinity;
  return instantOf(stored.startDate) || toMinute(pressesSince(opened, stored).at(-1) ?? stored.updatedAt ?? 0);
}

/** A clock-out on one device ends the clock of the other. Gives back what that has counted. */
function endClock(runs: readonly Run[], others: readonly Run[]): number {
  const clock = runs.at(-1);
  if (clock?.end !== Infinity) return 0;
  clock.end = Math.min(...others.map(({ end }) => end).filter((end) => end > clock.start));
  return clock.end < Infinity ? clock.end - clock.start : 0;
}

/** When something was pressed or entered since. A history lists the presses of several devices as they arrived. */
function pressesSince({ editHistory }: WorkDay, { editHistory: now }: WorkDay): number[] {
  const known = new Set(editHistory?.map(({ timestamp }) => timestamp));
  const times = (now ?? []).map(({ timestamp }) => timestamp).filter((timestamp) => !known.has(timestamp));
  return times.sort((one, other) => one - other);
}
