import type { LateHours, WorkDay } from '@/domain/records/workDay';
import { deepEqual } from '@/domain/utils/collections';
import { isRefusedWrite } from '@/domain/utils/errors';
import { withoutEmpty } from '@/domain/utils/mergeChanges';
import { deriveId } from '@/domain/workDays/derivedIds';
import { getWorkDayNotes } from '@/domain/workDays/notes';
import { savePlaces } from '@/services/server/savePlaces';
import { type ClockInCacheEntry, getNext, toRecord } from './entries';

/** Hands in what somebody worked before they left the company. Resolves to nothing when that is none, or they are still a member. */
export async function handInLateHours(entry: ClockInCacheEntry): Promise<WorkDay | undefined> {
  const late = entry.deleted ? undefined : findLateHours(entry);
  return late && (await handIn(entry, late)) ? late.workDay : undefined;
}

/** The same for photos and addresses, which follow the hours. */
export function handInFound(entry: ClockInCacheEntry, found: Partial<WorkDay>): Promise<boolean> {
  const workDay = { ...toOwn(entry, toRecord(entry)), ...found, id: deriveId(entry.id, `found ${entry.updatedAt}`) };
  return handIn(entry, { workDay, isKnown: true, foundFor: entry.id });
}

async function handIn({ account }: ClockInCacheEntry, late: LateHours): Promise<boolean> {
  const { company, employeeID, id } = late.workDay;
  if (employeeID !== account) return false;
  try {
    await savePlaces({ [`LateHours/${employeeID}/${company}/${id}`]: late });
    return true;
  } catch (error) {
    if (isRefusedWrite(error)) return false;
    throw error;
  }
}

/** Nobody hands in the history of others. */
const toOwn = ({ account }: ClockInCacheEntry, workDay: WorkDay): WorkDay =>
  withoutEmpty({
    ...workDay,
    editHistory: workDay.editHistory?.filter(({ employeeId }) => employeeId === account),
    submittedBy: account,
  });

function findLateHours(entry: ClockInCacheEntry): LateHours | undefined {
  const { opened, edited } = getNext(entry);
  const workDay = toOwn(entry, edited);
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
