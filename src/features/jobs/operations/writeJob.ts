import { ref, runTransaction, update } from 'firebase/database';
import { PrivacyLevels } from '@/domain/constants';
import { mergeLists, withoutUndefined } from '@/domain/utils/mergeChanges';
import type { Instruction } from '@/domain/records/instruction';
import type { Job } from '@/domain/records/job';
import { database } from '@/services/firebase/database';
import { requireConnection, saveOnline } from '@/services/server/saveOnline';
import { getHiddenDetails, getJob } from './readJobs';

type Notes = readonly Instruction[];

/** Writes these fields only. A job that was deleted meanwhile does not come back: the server refuses it. */
export async function writeFields(pin: string, jobId: string, fields: Partial<Job>): Promise<void> {
  const paths: Record<string, unknown> = {};
  for (const [field, value] of Object.entries(fields)) {
    paths[`Jobs/${pin}/${jobId}/${field}`] = withoutUndefined(value ?? null);
  }
  // Overrides the place of the text.
  if ('details' in fields || 'privacyLevels' in fields) Object.assign(paths, await placeDetails(pin, jobId, fields));
  if (Object.keys(paths).length > 0) await saveOnline(() => update(ref(database()), paths));
}

/** Lays an edit over the list of notes as it is stored now. Gives it back as it is then. */
export async function saveNotes(
  pin: string,
  jobId: string,
  opened: Notes = [],
  edited: Notes = [],
): Promise<Instruction[]> {
  const merge = (stored: Notes | null) =>
    withoutUndefined(mergeLists(Object.values(stored ?? []), opened, edited, 'id'));
  const { snapshot } = await saveOnline(() => runTransaction(ref(database(), `Jobs/${pin}/${jobId}/notes`), merge));
  return snapshot.val() ?? [];
}

/** A notes text that only admins may see must not lie where every member reads. It moves together with the privacy. */
async function placeDetails(
  pin: string,
  jobId: string,
  { details, privacyLevels }: Pick<Job, 'details' | 'privacyLevels'>,
): Promise<Record<string, unknown>> {
  await requireConnection();
  const job = await getJob(pin, jobId);
  const wasHidden = job?.privacyLevels?.notes === PrivacyLevels.ADMIN;
  const isHidden = (privacyLevels ?? job?.privacyLevels)?.notes === PrivacyLevels.ADMIN;
  const hidden = wasHidden && details === undefined ? await getHiddenDetails(pin, jobId) : null;
  const text = details ?? hidden ?? job?.details ?? null;
  return {
    [`Jobs/${pin}/${jobId}/details`]: isHidden ? null : text,
    ...(isHidden || wasHidden ? { [`JobDetails/${pin}/${jobId}`]: isHidden ? text : null } : {}),
  };
}
