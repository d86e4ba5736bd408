import { instantOf, type OffsetTime, parseTime } from '../dates/dates';
import type { TaskHistoryEntry } from '../records/task';
import { toRecordTime } from './clockTime';
import { deriveId } from './derivedIds';

type Runs = readonly TaskHistoryEntry[];

/**
 * Cuts task runs at midnight, so that no time counts in both halves of a shift. Runs entered without times fill what is
 * left of the first half.
 */
export function splitTaskRuns(
  runs: Runs,
  midnight: OffsetTime,
  firstHalf: number,
): [first: TaskHistoryEntry[], second: TaskHistoryEntry[]] {
  const timeBefore = runs.map((run) => {
    const start = parseTime(run.startTime);
    return start && Math.min(run.duration, Math.max(0, midnight.ms - start.ms));
  });
  let room = firstHalf - timeBefore.reduce<number>((sum, time) => sum + (time ?? 0), 0);

  const first: TaskHistoryEntry[] = [];
  const second: TaskHistoryEntry[] = [];
  runs.forEach((run, index) => {
    const timed = timeBefore[index] ?? null;
    const before = timed ?? Math.min(run.duration, Math.max(0, room));
    if (timed === null) room -= before;
    if (before === run.duration) first.push(run);
    else if (before === 0) second.push(run);
    else {
      const cut = timed === null ? '' : toRecordTime(midnight);
      first.push({ ...run, duration: before, endTime: cut });
      second.push({ ...run, duration: run.duration - before, startTime: cut });
    }
  });
  return [first, second];
}

/** Puts together again what `splitTaskRuns` cut: the parts of one run share its id and meet at midnight. */
export function joinTaskRuns(first: Runs, second: Runs): TaskHistoryEntry[] {
  const meet = (run: TaskHistoryEntry, rest: TaskHistoryEntry) => instantOf(run.endTime) === instantOf(rest.startTime);
  const joined = first.map((run) => {
    const rest = second.find(({ id }) => id === run.id);
    return rest && meet(run, rest) ? { ...run, duration: run.duration + rest.duration, endTime: rest.endTime } : run;
  });
  const others = second.flatMap((rest) => {
    const run = first.find(({ id }) => id === rest.id);
    if (!run) return rest;
    // One of them was edited: they are two runs now.
    return meet(run, rest) ? [] : { ...rest, id: deriveId(rest.id, 'after midnight') };
  });
  return [...joined, ...others];
}
