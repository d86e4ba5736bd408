import type { LateHours, WorkDay } from '@/domain/records/workDay';
import { deepEqual } from '@/domain/utils/collections';
import { isRefusedWrite } from '@/domain/utils/errors';
import { withoutEmpty } from '@/domain/utils/mergeChanges';
import { deriveId } from '@/domain/workDays/derivedIds';
import { getWorkDayNotes } from '@/domain/workDays/notes';
import { savePlaces } from '@/services/server/savePlaces';
import { type ClockInCacheEntry, getNext } from './entries';

/** Hands in what somebody worked before they left the company. False when there is nothing, or they are still a member. */
export async function handInLateHours(entry: ClockInCacheEntry): Promise<boolean> {
  const late = entry.deleted ? undefined : findLateHours(entry);
  if (!late || late.workDay.employeeID !== entry.account) return false;
  const { company, employeeID, id } = late.workDay;
  try {
    await savePlaces({ [`LateHours/${employeeID}/${company}/${id}`]: late });
    return true;
  } catch (error) {
    if (isRefusedWrite(error)) return false;
    throw error;
  }
}

function findLateHours(entry: ClockInCacheEntry): LateHours | undefined {
  const { opened, edited } = getNext(entry);
  // Nobody hands in the history of others.
  const editHistory = edited.editHistory?.filter(({ employeeId }) => employeeId === entry.account);
  const workDay: WorkDay = withoutEmpty({ ...edited, editHistory, submittedBy: entry.account });
  if (!opened) return { workDay, isKnown: false };
  if (opened.startDate) return { workDay: { ...workDay, ...findChoices(opened, edited) }, isKnown: true };
  if (opened.timerStart === edited.timerStart) return undefined;
  // A finished day was clocked into again.
  const id = deriveId(workDay.id, `run ${workDay.timerStart}`);
  return { workDay: { ...workDay, id, duration: workDay.duration - opened.duration }, isKnown: false };
}

/** The job and notes of a clock that the company has, as far as they were changed here: the rest may have changed there. */
function findChoices(opened: WorkDay, { jobId, notes }: WorkDay): Pick<WorkDay, 'jobId' | 'notes'> {
  const known = getWorkDayNotes(opened.notes);
  return {
    jobId: (jobId ?? '') === (opened.jobId ?? '') ? null : (jobId ?? ''),
    notes: getWorkDayNotes(notes).filter((note) => !known.some((other) => deepEqual(note, other))),
  };
}
