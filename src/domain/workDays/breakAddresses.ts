import { instantOf } from '../dates/dates';
import type { WorkDay, WorkDayBreak } from '../records/workDay';

/** Breaks with the addresses that were found for them. Of one over midnight, one half holds the start and the other the end. */
export const withAddresses = (breaks: WorkDay['breaks'], found: WorkDay['breaks']): WorkDay['breaks'] =>
  breaks?.map((entry) => {
    const at = (edge: 'startTime' | 'endTime') =>
      found?.find((other: WorkDayBreak) => entry[edge] && instantOf(other[edge]) === instantOf(entry[edge]));
    return {
      ...entry,
      startAddress: entry.startAddress ?? at('startTime')?.startAddress,
      endAddress: entry.endAddress ?? at('endTime')?.endAddress,
    };
  });
