import { startOfMinute } from '@/domain/dates/dates';
import { momentOfSpan } from '@/domain/dates/timeSpans';
import { getMomentTime } from '@/domain/workDays/clockTime';
import { type FreeSpan, type FreeTime, type TextSpan, toFreeSpan } from './freeTime';

export interface Preset {
  id: string;
  title: string;
  duration: number;
  /** Empty when the work day has only a duration. */
  times: readonly TextSpan[];
}

/** The usual choices for the time that is left of a work day of the given duration. */
export function makePresets({ shift, blocked, free, room }: FreeTime, duration: number): Preset[] {
  if (room === 0) return [];
  if (!shift) {
    if (room !== duration) return [{ id: 'remaining', title: 'Remaining time', duration: room, times: [] }];
    return [
      { id: 'all-day', title: 'All day', duration, times: [] },
      { id: 'half-shift', title: 'Half of shift', duration: duration / 2, times: [] },
    ];
  }
  const hasEntries = blocked.some(({ taskId }) => taskId !== undefined);
  const total = { id: 'total', title: hasEntries ? 'Remaining Time' : 'All Day', duration: room, times: free };
  if (free.length === 1) return hasEntries ? [total] : [total, ...free.flatMap(halve)];
  const titles = hasEntries ? undefined : spanTitles[free.length];
  return [
    total,
    ...free.map((span, index) => ofSpan(`range-${index}`, titles?.[index] ?? `Time Range #${index + 1}`, span)),
  ];
}

/** By the number of spans between the breaks. */
const spanTitles: Partial<Record<number, string[]>> = {
  2: ['Before break', 'After break'],
  3: ['Start of shift', 'Mid shift', 'End of shift'],
};

const ofSpan = (id: string, title: string, span: FreeSpan): Preset => ({
  id,
  title,
  duration: span.duration,
  times: [span],
});

function halve(span: FreeSpan): Preset[] {
  const [start, end] = [getMomentTime(span.start), getMomentTime(span.end)];
  const middle = startOfMinute(momentOfSpan({ start, end }, (start.ms + end.ms) / 2));
  return [
    ofSpan('shift-start', 'Start of shift', toFreeSpan({ start, end: middle })),
    ofSpan('end-start', 'End of shift', toFreeSpan({ start: middle, end })),
  ];
}
