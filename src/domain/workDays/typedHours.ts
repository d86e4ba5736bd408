import type { WorkDay } from '../records/workDay';
import { MOST } from './limits';

/** When somebody typed a work day's hours, or has moved them to its day. */
export const typedAt = ({ editHistory, updatedAt = 0 }: WorkDay): number =>
  (editHistory?.findLast(({ set }) => set?.queryDate) ?? editHistory?.[0])?.timestamp ?? updatedAt;

/**
 * Whether hours without times are those of a clock of their day, which took so long, in ms. A few hours of another job are not.
 * When there are as many, somebody has only chosen another job.
 */
export function standForClock({ jobId, duration }: WorkDay, clock: WorkDay, length: number): boolean {
  const isOtherJob = jobId && clock.jobId && jobId !== clock.jobId;
  return !isOtherJob || duration >= MOST * length;
}

interface Span {
  start: number;
  end: number;
}

/** Whether what was typed once a clock was over is most of it: then it stands for all of it, also for what lies in between. */
export function coverClock(clock: Span, typed: readonly (Span & { typedAt: number })[]): boolean {
  const covered = typed
    .filter((hours) => hours.typedAt >= clock.end)
    .reduce((sum, { start, end }) => sum + Math.max(0, Math.min(end, clock.end) - Math.max(start, clock.start)), 0);
  return covered > 0 && covered >= MOST * (clock.end - clock.start);
}
