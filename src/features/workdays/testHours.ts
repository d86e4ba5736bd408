import { instantOf, MINUTE_MS } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';

// What somebody has worked by her presses, and whether the records say the same. Times are minutes since a story's first
// midnight, as they are written.

export const DAY = 1440;

type Span = [from: number, to: number];

export interface Break {
  start: number;
  end?: number;
  /** A second device ended it too, before anybody could know that it was over. */
  latest?: number;
  /** It may count or not: another device ended the shift meanwhile, or knew of another shift only. */
  isOpen?: boolean;
}

/** From her first Clock In to her Clock Out. */
export interface Stay {
  /** The clock-ins that it is made of: the first ones, and those of devices that did not know of it. */
  ins: number[];
  start: number;
  end?: number;
  breaks: Break[];
  /** Minutes that may be missing: she had forgotten to clock out. */
  forgotten: Span[];
  /** Until when the office has typed its hours: all that it has, should it turn out to be forgotten. */
  typedUntil?: number;
  notes: string[];
  /** The office has taken it from her. What a device had not sent yet may still come. */
  isGone?: boolean;
}

export interface Worked {
  stays: Stay[];
  /** Minutes that may be stored or not: a clock ran that others could not know to be over, or not to be. */
  maybe: Span[];
  /** What was paid, by its span. */
  paid: Map<string, string>;
}

export const minuteOf = (zero: number, time: string | null | undefined) => (instantOf(time) - zero) / MINUTE_MS;

export function label(minute: number): string {
  const [hours, minutes] = [Math.floor(minute / 60), minute % 60].map((part) => String(part).padStart(2, '0'));
  return minute >= 0 && minute < DAY
    ? `${hours}:${minutes}`
    : `${Math.floor(minute / DAY) + 1}. ${label(((minute % DAY) + DAY) % DAY)}`;
}

/** Where the company records hours alone, the clock tells when they were. */
export const storedSpan = (record: WorkDay, zero: number, now: number): Span => {
  const { startDate, startTime = startDate ?? record.timerStart, endTime = record.timerEnd } = record;
  return [minuteOf(zero, startTime), startDate ? now : minuteOf(zero, endTime)];
};

/** Without a start, the end only tells when the clock was left. */
export const hoursOf = ({ startTime, endTime, duration, lunchTime }: WorkDay) =>
  JSON.stringify([instantOf(startTime), instantOf(startTime && endTime), duration / MINUTE_MS, Number(lunchTime ?? 0)]);

/** What the records have twice, too much or too little; nothing when all is well. */
export function findFault(records: readonly WorkDay[], worked: Worked, zero: number, now: number): string | undefined {
  const spans = records.map((record) => storedSpan(record, zero, now));
  const fault =
    findWrongMinutes(
      spans,
      spans.filter((_, index) => records[index]?.paid),
      worked,
      now,
    ) ??
    findChangedPay(records, worked) ??
    findWrongBreaks(records, spans, worked, now);
  const stored = records.map(({ startDate, paid, duration }, index) => {
    const [from = 0, to = 0] = spans[index] ?? [];
    return `${label(from)} to ${startDate ? 'now' : label(to)}${paid ? ' paid' : ''} (${duration / MINUTE_MS})`;
  });
  return fault && `${fault}; stored: ${stored.join(', ') || 'nothing'}`;
}

function findWrongMinutes(spans: Span[], paid: Span[], { stays, maybe }: Worked, now: number): string | undefined {
  const sure = stays.filter(({ isGone }) => !isGone).map(({ start, end = now }): Span => [start, Math.min(end, now)]);
  const forgotten = stays.flatMap((stay) => stay.forgotten);
  const count = (list: Span[], at: number) => list.filter(([from, to]) => from <= at && at < to).length;
  const faults = {
    twice: (at: number) => count(spans, at) > 1 && count(paid, at) === 0,
    'twice beside paid ones': (at: number) => count(spans, at) > 1,
    lost: (at: number) => count(spans, at) === 0 && count(sure, at) > 0 && count(forgotten, at) === 0,
    'too many': (at: number) => count(spans, at) > 0 && count(sure, at) === 0 && (at >= now || count(maybe, at) === 0),
  };
  const all = [...spans, ...sure].flat();
  for (const [what, isWrong] of Object.entries(faults)) {
    let [first, total] = [NaN, 0];
    for (let at = Math.min(...all); at < Math.max(...all); at++) {
      if (!isWrong(at)) continue;
      if (total === 0) first = at;
      total++;
    }
    if (total > 0) return `${total} minutes ${what} from ${label(first)}`;
  }
  return undefined;
}

function findChangedPay(records: readonly WorkDay[], { paid }: Worked): string | undefined {
  const changed = [...paid].find(([, hours]) => !records.some((record) => record.paid && hoursOf(record) === hours));
  return changed && `the paid hours ${changed.join(' have changed: ')}`;
}

/** What the records leave out, against the breaks that she has pressed. */
function findWrongBreaks(
  records: readonly WorkDay[],
  spans: Span[],
  { stays, paid }: Worked,
  now: number,
): string | undefined {
  let [found, least, most] = [0, 0, 0];
  for (const [index, { startDate, duration }] of records.entries()) {
    const [from = 0, to = 0] = spans[index] ?? [];
    if (!startDate) found += Math.max(0, to - from) - duration / MINUTE_MS;
  }
  for (const stay of stays) {
    for (const { start, end = now, latest = end, isOpen } of stay.breaks) {
      const length = Math.max(0, Math.min(end, stay.end ?? end) - Math.max(start, stay.start));
      most += stay.isGone ? Infinity : Math.max(length, latest - start);
      if (!isOpen && stay.end !== undefined && !stay.isGone && stay.forgotten.length === 0) least += length;
    }
  }
  // A break that arrives after the pay day comes too late.
  if (paid.size > 0) least = 0;
  return found < least || found > most ? `${found} minutes of breaks instead of ${least} to ${most}` : undefined;
}
