import type { WorkDay, WorkDayTimer } from '@/domain/records/workDay';
import { getHalfIds } from '@/domain/workDays/splitOvernightShift';
import { mergeWorkDay } from '../operations/mergeWorkDay';

/** A work day that the device keeps because it runs, or because the server does not have all of it. */
export interface ClockInCacheEntry extends WorkDay, Flags {}

interface Flags {
  /** The last change waits to be sent. */
  offline?: boolean;
  /** The last change was the deletion. */
  deleted?: boolean;
  /** Who made the change: it is sent under no other sign-in. */
  account?: string;
  /** The server's record that the change was made of; nothing for a new one. */
  base?: WorkDay;
  /** What is on its way. Without an answer nobody knows whether it arrived. */
  sent?: WorkDay;
  /** Photos and addresses are still to come. */
  unprepared?: boolean;
}

export type ClockInEntries = Readonly<Record<string, ClockInCacheEntry>>;

export interface ClockEvent {
  workDay: WorkDay;
  /** The work day as the event found it. */
  opened?: WorkDay | null;
  account?: string;
  /** The event is the deletion. */
  deleted?: boolean;
}

/** Keeps an event until the server has answered. */
export function addEvent(entries: ClockInEntries, event: ClockEvent): ClockInEntries {
  const edited = read(event.workDay).workDay;
  const opened = event.opened && read(event.opened).workDay;
  const entry = entries[edited.id] ?? findShift(entries, edited.id);
  const { workDay: held, flags } = entry ? read(entry) : { flags: {} };
  // Tells the versions of an entry apart; and what happens now is later than what happened before, whatever the clocks say.
  const updatedAt = Math.max(edited.updatedAt ?? 0, (held?.updatedAt ?? 0) + 1);
  const workDay = held ? mergeWorkDay(held, opened, { ...edited, updatedAt }) : edited;
  const { clockInPhotoLocal, clockOutPhotoLocal } = workDay;
  return put(entries, {
    ...workDay,
    id: held?.id ?? edited.id,
    updatedAt,
    offline: true,
    deleted: event.deleted,
    account: event.account,
    base: flags.offline ? flags.base : (held ?? opened ?? undefined),
    sent: flags.sent,
    unprepared: Boolean(flags.unprepared || event.workDay.offline || clockInPhotoLocal || clockOutPhotoLocal),
  });
}

/** What an entry sends next. What may have arrived already goes first, so that the rest can be laid over it. */
export function getNext(entry: ClockInCacheEntry): { workDay: WorkDay; isRetry: boolean } {
  return { workDay: entry.sent ?? toRecord(entry), isRetry: Boolean(entry.sent) };
}

export function markSent(entries: ClockInEntries, id: string, sent: WorkDay): ClockInEntries {
  const entry = entries[id];
  return entry ? put(entries, { ...entry, sent }) : entries;
}

/** `saved` is how the work day stands on the server now: one record, two halves or nothing. */
export function takeAnswer(
  entries: ClockInEntries,
  id: string,
  sent: WorkDay,
  saved: readonly WorkDay[],
): ClockInEntries {
  const entry = entries[id];
  if (!entry) return entries;
  const { workDay: held, flags } = read(entry);
  const stored = saved.length === 1 ? saved[0] : undefined;
  const photos = { clockInPhotoLocal: held.clockInPhotoLocal, clockOutPhotoLocal: held.clockOutPhotoLocal };
  if (held.updatedAt === sent.updatedAt && !flags.deleted) {
    const { unprepared, account } = flags;
    if (saved.length === 0) return dropEntry(entries, id);
    // A shift that was split is over, also when this device has not heard of its end.
    return put(entries, { ...(stored ?? { ...held, startDate: null }), ...photos, id, unprepared, account });
  }
  // Something has happened since.
  const workDay = stored ? mergeWorkDay(stored, sent, held) : held;
  const { updatedAt } = held;
  return put(entries, { ...workDay, ...photos, ...flags, id, updatedAt, base: stored ?? sent, sent: undefined });
}

/** Takes over what the server says of an employee's timer; null when none runs. */
export function takeTimer(
  entries: ClockInEntries,
  pin: string,
  employeeId: string,
  timer: WorkDayTimer | null,
): ClockInEntries {
  let next = entries;
  for (const entry of Object.values(entries)) {
    const isOver = isRunning(entry, pin, employeeId) && !entry.offline && entry.id !== timer?.id;
    if (isOver) next = put(next, { ...entry, startDate: null });
  }
  if (!timer) return next;
  const held = next[timer.id];
  // What waits here is laid over the server's record when it is sent.
  if (held && (held.offline || (held.updatedAt ?? 0) >= (timer.updatedAt ?? 0))) return next;
  const { clockInPhotoLocal, clockOutPhotoLocal, unprepared, account } = held ?? {};
  return put(next, { ...timer, company: pin, clockInPhotoLocal, clockOutPhotoLocal, unprepared, account });
}

/** The photos and addresses of `prepared` are on the server too. */
export function markPrepared(
  entries: ClockInEntries,
  prepared: ClockInCacheEntry,
  found: Partial<WorkDay>,
): ClockInEntries {
  const entry = entries[prepared.id];
  // A later event may have brought another photo.
  if (!entry || entry.updatedAt !== prepared.updatedAt) return entries;
  return put(entries, { ...toRecord(entry), ...read(entry).flags, ...found, unprepared: false });
}

export function dropEntry(entries: ClockInEntries, id: string): ClockInEntries {
  const { [id]: _, ...rest } = entries;
  return rest;
}

/** The running work day of an employee, as this device knows it. */
export function getRunning(entries: ClockInEntries, pin: string, employeeId: string): WorkDay | null {
  const entry = Object.values(entries).find((one) => isRunning(one, pin, employeeId));
  return entry ? { ...read(entry).workDay, offline: Boolean(entry.offline) } : null;
}

/** The halves of a split shift show on this device before the server has made them. */
export function findShift(entries: ClockInEntries, halfId: string): ClockInCacheEntry | undefined {
  return Object.values(entries).find((entry) => entry.offline && getHalfIds(entry.id).includes(halfId));
}

export const isUnfinished = ({ offline, unprepared }: ClockInCacheEntry) => Boolean(offline || unprepared);

function read(entry: ClockInCacheEntry): { workDay: WorkDay; flags: Flags } {
  const { offline, deleted, account, base, sent, unprepared, ...workDay } = entry;
  return { workDay, flags: { offline, deleted, account, base, sent, unprepared } };
}

/** Files on this device mean nothing to others. */
function toRecord(entry: ClockInCacheEntry): WorkDay {
  const { clockInPhotoLocal: _, clockOutPhotoLocal: __, ...record } = read(entry).workDay;
  return record;
}

function isRunning({ startDate, deleted, company, employeeID }: ClockInCacheEntry, pin: string, id: string): boolean {
  return Boolean(startDate) && !deleted && company === pin && employeeID === id;
}

function put(entries: ClockInEntries, entry: ClockInCacheEntry): ClockInEntries {
  return entry.startDate || isUnfinished(entry) ? { ...entries, [entry.id]: entry } : dropEntry(entries, entry.id);
}
