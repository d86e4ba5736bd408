import { toMinutes } from '../pay/breakShares';
import { type DateInput, latest, MINUTE_MS, parseTime } from '../dates/dates';
import type { GeoPosition, WorkDay, WorkDayBreak } from '../records/workDay';
import { getMomentTime, toRecordTime } from './clockTime';

/** Where and when a break starts or ends, and how the company records it. */
export interface BreakEvent {
  position?: GeoPosition | null;
  /** Breaks are kept as a list, not only as minutes. */
  showBreakTimes?: boolean;
  now?: DateInput;
  quarterHourRounding?: boolean;
}

export function startLunchTimer(workDay: WorkDay, event: BreakEvent): WorkDay {
  const lunchStartDate = eventTime(event);
  if (!listsBreaks(workDay, event)) return { ...workDay, lunchStartDate };
  const started: WorkDayBreak = {
    startTime: lunchStartDate,
    startPosition: event.position ?? null,
    startAddress: null,
  };
  return { ...workDay, lunchStartDate, breaks: [...(workDay.breaks ?? []), started] };
}

export function endLunchTimer(workDay: WorkDay, event: BreakEvent): WorkDay {
  const { lunchStartDate, ...back } = workDay;
  const endTime = eventTime(event);
  // A break may begin before the earliest start, from which on the shift counts.
  const withMinutesSince = (start: string) => {
    const duration = breakLength(latest(start, workDay.startTime), endTime);
    return String(Math.floor(duration / MINUTE_MS) + toMinutes(workDay.lunchTime));
  };

  if (!listsBreaks(workDay, event)) {
    if (!lunchStartDate) return back;
    return { ...back, breaks: null, lunchTime: withMinutesSince(lunchStartDate) };
  }

  const breaks = workDay.breaks?.length ? workDay.breaks : lunchStartDate ? [{ startTime: lunchStartDate }] : [];
  // A break entered by hand meanwhile may stand behind the running one.
  const open = breaks.findLast((entry) => entry.startTime && !entry.endTime);
  if (!open) return back;
  const ended: WorkDayBreak = {
    ...open,
    endTime,
    endPosition: event.position ?? null,
    endAddress: null,
    duration: breakLength(open.startTime, endTime),
  };
  return {
    ...back,
    breaks: breaks.map((entry) => (entry === open ? ended : entry)),
    lunchTime: withMinutesSince(open.startTime),
  };
}

/** A list counts instead of minutes, so a shift that has some from before the company listed its breaks goes on with them. */
export function listsBreaks(
  { breaks, lunchTime }: Pick<WorkDay, 'breaks' | 'lunchTime'>,
  { showBreakTimes }: BreakEvent,
): boolean {
  return Boolean(showBreakTimes && (breaks?.length || toMinutes(lunchTime) === 0));
}

/** Never negative: a break must not add hours. */
export function breakLength(startTime: DateInput, endTime: DateInput): number {
  const start = parseTime(startTime);
  const end = parseTime(endTime);
  return start && end ? Math.max(0, end.ms - start.ms) : 0;
}

function eventTime({ now, quarterHourRounding }: BreakEvent): string {
  return toRecordTime(getMomentTime(now, { startOfMinute: true, quarterHourRounding }));
}
