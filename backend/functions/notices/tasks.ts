import { LinkMessageTypes } from '@/domain/constants';
import type { Instruction } from '@/domain/records/instruction';
import type { Job } from '@/domain/records/job';
import type { Schedule } from '@/domain/records/schedule';
import { giveNotice } from '../outgoing/notices';
import { adminsWanting, nameOf } from './readers';
import { shorten } from './shorten';

interface Done {
  /** Of the job or the schedule. */
  id: string;
  time: number;
  actor: string | undefined;
  text: string | undefined;
  data: Parameters<typeof giveNotice>[1]['data'];
}

export async function noticeJobTask(pin: string, before: Job | null, after: Job | null): Promise<void> {
  const time = after?.notesCompletedAt ?? 0;
  if (!after || time <= (before?.notesCompletedAt ?? 0)) return;
  const { id, submittedBy: actor, notes, lastNoteCompleted } = after;
  const data = { type: LinkMessageTypes.jobTaskComplete, jobId: id };
  await noticeDone(pin, { id, time, actor, text: textOf(notes, lastNoteCompleted), data });
}

export async function noticeScheduleTask(pin: string, before: Schedule | null, after: Schedule | null): Promise<void> {
  const time = after?.instructionsCompletedAt ?? 0;
  // A schedule that was split off another brings the marks of that one along.
  if (!before || !after || time <= (before.instructionsCompletedAt ?? 0)) return;
  const { id, submittedBy: actor, instructions, lastCompletedInstruction, lastEditedDate, startDate } = after;
  const data = { type: LinkMessageTypes.scheduleTaskComplete, scheduleId: id, date: lastEditedDate ?? startDate };
  await noticeDone(pin, { id, time, actor, text: textOf(instructions, lastCompletedInstruction), data });
}

async function noticeDone(pin: string, { id, time, actor, text, data }: Done): Promise<void> {
  const admins = await adminsWanting(pin, 'taskCompleted', actor);
  if (admins.length === 0) return;
  const name = await nameOf(pin, actor ?? '');
  const body = shorten(text ? `${name} has completed “${text}”.` : `${name} has completed a task.`);
  await giveNotice(`done-${id}-${time}`, { company: pin, title: 'Task completed', body, data }, admins);
}

const textOf = (list: Instruction[] | null | undefined, id: string | null | undefined) =>
  Object.values(list ?? {}).find((instruction) => instruction.id === id)?.text;
