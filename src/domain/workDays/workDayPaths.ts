import { deepEqual } from '../utils/collections';
import { changedFields } from '../utils/mergeChanges';
import type { Company } from '../records/company';
import type { WorkDay, WorkDayBreak, WorkDayIndexEntry, WorkDayTimer } from '../records/workDay';
import { instantOf } from '../dates/dates';
import { getWorkDayNotesWithContent } from './notes';
import { shouldSplitOvernightShift, splitOvernightShift } from './splitOvernightShift';

/** The fields that tell when somebody has worked. */
export const HOURS: ReadonlySet<string> = new Set<keyof WorkDay>([
  ...(['queryDate', 'duration', 'startDate', 'startTime', 'endTime', 'timerStart', 'timerEnd'] as const),
  ...(['breaks', 'lunchTime', 'lunchStartDate', 'overnightLunchTime'] as const),
  ...(['overnightStartDate', 'overnightEndDate', 'overnightStartTime', 'overnightEndTime'] as const),
]);

export interface WorkDayChange {
  /** What the server holds of the shift: its record, both halves or nothing. */
  stored: readonly WorkDay[];
  /** What it shall hold, without empty fields. */
  next: readonly WorkDay[];
  /** By employee: what their timer nodes hold. */
  timers: Readonly<Record<string, WorkDayTimer | null>>;
}

/** The records under which a work day is filed: two when the company splits shifts at midnight. */
export function fileWorkDay(company: Company, workDay: WorkDay): WorkDay[] {
  if (workDay.startDate || !shouldSplitOvernightShift(workDay, company)) return [workDay];
  const halves = splitOvernightShift(workDay);
  if (halves.length !== 2) throw new Error('Failed to split shifts');
  return halves;
}

export function isHalf(workDay: WorkDay): boolean {
  return Boolean(workDay.overnightEndId || workDay.overnightStartId);
}

/** One update for record, indexes and timer, with nothing in it that stays as it was. */
export function workDayPaths(pin: string, { stored, next, timers }: WorkDayChange): Record<string, unknown> {
  const paths: Record<string, unknown> = {};
  for (const before of stored) {
    const after = next.find(({ id }) => id === before.id);
    const kept = after ? indexesOf(pin, after) : [];
    if (!after) paths[masterPath(pin, before.id)] = null;
    for (const index of indexesOf(pin, before)) if (!kept.includes(index)) paths[index] = null;
  }
  for (const after of next) {
    const before = stored.find(({ id }) => id === after.id);
    const changes = before ? changedFields(before, after) : after;
    if (Object.keys(changes).length === 0) continue;
    const master = masterPath(pin, after.id);
    if (before) Object.assign(paths, fieldPaths(master, before, changes));
    else paths[master] = withListedNotes(after);
    const former = before ?? stored.find(({ id }) => id === after.replaces);
    for (const index of indexesOf(pin, after)) paths[index] = makeWorkDayQueryObject(after, former);
  }
  const ids = [...stored, ...next].map(({ id }) => id);
  for (const [employeeId, timer] of Object.entries(timers)) {
    const path = `WorkDayTimers/${pin}/${employeeId}`;
    const running = next.find((workDay) => workDay.startDate && workDay.employeeID === employeeId);
    if (running) {
      // A clock-in that arrives late must not hide the one after it.
      const isHidden = timer && timer.id !== running.id && began(timer) > began(running);
      if (!isHidden && !deepEqual(timer, running)) paths[path] = withListedNotes(running);
    } else if (timer && ids.includes(timer.id)) {
      paths[path] = null;
    }
  }
  return paths;
}

/** Others may change the rest at this moment. The history only grows. */
function fieldPaths(master: string, before: WorkDay, { editHistory, ...fields }: Partial<WorkDay>) {
  const length = before.editHistory?.length ?? 0;
  const added = (editHistory ?? []).slice(length).map((entry, index) => [`editHistory/${length + index}`, entry]);
  const found = findAddresses(before, fields);
  const { breaks: _, ...others } = fields;
  const changes = [...Object.entries(found ? { ...others, ...found } : fields), ...added];
  return Object.fromEntries(changes.map(([field, value]) => [`${master}/${field}`, value ?? null]));
}

/** The addresses of breaks are looked up later. Then the breaks themselves, which are hours, stay as they are. */
function findAddresses(before: WorkDay, { breaks }: Partial<WorkDay>): Record<string, string> | undefined {
  const found: Record<string, string> = {};
  const isSame =
    breaks?.length === before.breaks?.length &&
    breaks?.every((entry, index) => {
      const { startAddress, endAddress, ...changes } = changedFields<Partial<WorkDayBreak>>(
        before.breaks?.[index] ?? {},
        entry,
      );
      if (startAddress) found[`breaks/${index}/startAddress`] = startAddress;
      if (endAddress) found[`breaks/${index}/endAddress`] = endAddress;
      return Object.keys(changes).length === 0;
    });
  return isSame ? found : undefined;
}

function makeWorkDayQueryObject({ queryDate, editHistory }: WorkDay, before?: WorkDay): WorkDayIndexEntry {
  const known = before?.editHistory?.length ?? 0;
  const added = editHistory?.slice(known) ?? [];
  // Among several, a press says most about the hours.
  const press = added.findLastIndex(({ event }) => event);
  const noted = known + (press < 0 ? added.length - 1 : press);
  return { queryDate, updatedAt: Date.now(), ...(added.length > 0 && { noted }) };
}

/** Older records hold one text, which the rules no longer take. */
function withListedNotes(workDay: WorkDay): WorkDay {
  return typeof workDay.notes === 'string' ? { ...workDay, notes: getWorkDayNotesWithContent(workDay.notes) } : workDay;
}

const masterPath = (pin: string, id: string) => `WorkDaysMaster/${pin}/${id}`;

function indexesOf(pin: string, { id, employeeID, jobId }: WorkDay): string[] {
  const ofEmployee = `WorkDays/${pin}/${employeeID}/${id}`;
  return jobId ? [ofEmployee, `WorkDaysJob/${pin}/${jobId}/${id}`] : [ofEmployee];
}

const began = ({ startDate }: WorkDayTimer) => instantOf(startDate);
