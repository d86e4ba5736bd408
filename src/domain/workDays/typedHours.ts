import type { WorkDay } from '../records/workDay';

/** When somebody typed a work day's hours. */
export const typedAt = ({ editHistory, updatedAt = 0 }: WorkDay): number => editHistory?.[0]?.timestamp ?? updatedAt;

/**
 * Whether hours without times are those of a clock of their day, which took so long, in ms. A few hours of another job are not.
 * When there are as many, somebody has only chosen another job.
 */
export function standForClock({ jobId, duration }: WorkDay, clock: WorkDay, length: number): boolean {
  const isOtherJob = jobId && clock.jobId && jobId !== clock.jobId;
  return !isOtherJob || 2 * duration >= length;
}
