import { LinkMessageTypes } from '@/domain/constants';
import { parseTime } from '@/domain/dates/dates';
import type { Instruction } from '@/domain/records/instruction';
import type { WorkDay } from '@/domain/records/workDay';
import { giveNotice } from '../outgoing/notices';
import { adminsWanting, nameOf } from './readers';
import { shorten } from './shorten';

/** Tells admins who clocks in or out, adds a work day or writes a note. */
export async function noticeWorkDay(pin: string, before: WorkDay | null, after: WorkDay | null): Promise<void> {
  if (!after) return;
  const [wasRunning, isRunning] = [Boolean(before?.startDate), Boolean(after.startDate)];
  if (isRunning && !wasRunning) await noticeClockIn(pin, after);
  if (!isRunning && (wasRunning || !before)) await noticeHours(pin, after);
  for (const note of newNotes(before, after)) await noticeNote(pin, after, note);
}

async function noticeClockIn(pin: string, workDay: WorkDay): Promise<void> {
  const admins = await adminsWanting(pin, 'clockIn', workDay.submittedBy);
  if (admins.length === 0) return;
  const name = await nameOf(pin, workDay.employeeID);
  const notice = { company: pin, title: 'Clock in', body: `${name} has clocked in.`, data: dataOf(workDay) };
  await giveNotice(`in-${workDay.id}-${parseTime(workDay.startDate)?.ms}`, notice, admins);
}

/** Once for both halves of a shift over midnight. */
async function noticeHours(pin: string, workDay: WorkDay): Promise<void> {
  const admins = await adminsWanting(pin, 'workDaySubmit', workDay.submittedBy);
  if (admins.length === 0) return;
  const { id, employeeID, timerStart, overnightStartId } = workDay;
  const name = await nameOf(pin, employeeID);
  const texts = timerStart
    ? { title: 'Clock out', body: `${name} has clocked out.` }
    : { title: 'Work day added', body: `A work day of ${name} was added.` };
  const cause = parseTime(timerStart)?.ms ?? overnightStartId ?? id;
  await giveNotice(`out-${employeeID}-${cause}`, { company: pin, ...texts, data: dataOf(workDay) }, admins);
}

async function noticeNote(pin: string, workDay: WorkDay, { id, text }: Instruction): Promise<void> {
  const admins = await adminsWanting(pin, 'notes', workDay.submittedBy);
  if (admins.length === 0) return;
  const name = await nameOf(pin, workDay.submittedBy ?? workDay.employeeID);
  const body = shorten(text ? `${name}: ${text}` : `${name} has added a picture.`);
  const data = { ...dataOf(workDay), type: LinkMessageTypes.noteAdded };
  await giveNotice(`note-${id}`, { company: pin, title: 'New note', body, data }, admins);
}

const dataOf = ({ id, queryDate }: WorkDay) => ({
  type: LinkMessageTypes.workDaySubmit,
  workDayId: id,
  date: queryDate,
});

/** Notes are saved while they are still empty. */
function newNotes(before: WorkDay | null, after: WorkDay): Instruction[] {
  const known = new Set(notesIn(before).map(({ id }) => id));
  return notesIn(after).filter(({ id }) => !known.has(id));
}

function notesIn(workDay: WorkDay | null): Instruction[] {
  const notes = workDay?.notes;
  if (!notes || typeof notes === 'string') return [];
  return Object.values(notes).filter(({ id, text, media }) => id && (text?.trim() || media));
}
