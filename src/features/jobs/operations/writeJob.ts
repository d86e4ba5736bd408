import { ref, runTransaction, update } from 'firebase/database';
import { PrivacyLevels } from '@/domain/constants';
import { isPermissionDenied } from '@/domain/utils/errors';
import { type Lists, mergeField, withoutUndefined } from '@/domain/utils/mergeChanges';
import type { Job } from '@/domain/records/job';
import { database } from '@/services/firebase/database';
import { requireConnection, saveOnline } from '@/services/server/saveOnline';
import { getHiddenDetails, getJob } from './readJobs';

/** What several people fill. Each of these is laid over what is stored at that moment. */
export const SHARED_FIELDS: Lists = { accessList: 'ids', tasks: 'ids', notes: 'id', details: 'text' };

const MOST_TRIES = 5;

/**
 * Writes these fields only, and gives them back as they are stored then. `opened` is the job as the editor began with it. One
 * that was deleted meanwhile does not come back.
 */
export async function writeFields(
  pin: string,
  jobId: string,
  fields: Partial<Job>,
  opened: Partial<Job>,
): Promise<Partial<Job>> {
  const path = `Jobs/${pin}/${jobId}`;
  const { privacyLevels, ...others } = fields;
  const saved: Record<string, unknown> = { ...fields };
  const paths: Record<string, unknown> = {};
  const writes: (() => Promise<unknown>)[] = [];
  for (const [field, value] of Object.entries(others)) {
    const key = SHARED_FIELDS[field];
    const lay = async (place: string) => {
      const merge = (stored: unknown) =>
        withoutUndefined(mergeField(key ?? '', stored, opened[field as keyof Job], value));
      saved[field] = (await runTransaction(ref(database(), place), merge)).snapshot.val();
    };
    if (!key) paths[`${path}/${field}`] = withoutUndefined(value ?? null);
    else if (field === 'details') writes.push(() => upToDate(async () => lay(await placeOfDetails(pin, jobId))));
    else writes.push(() => lay(`${path}/${field}`));
  }
  if (privacyLevels) writes.push(() => upToDate(() => movePrivacy(pin, jobId, privacyLevels)));
  if (Object.keys(paths).length > 0) writes.push(() => update(ref(database()), paths));

  await requireConnection();
  await requireJob(pin, jobId);
  try {
    await saveOnline(() => Promise.all(writes.map((write) => write())));
  } catch (error) {
    if (isPermissionDenied(error)) await requireJob(pin, jobId);
    throw error;
  }
  return saved;
}

async function requireJob(pin: string, jobId: string): Promise<Job> {
  const job = await getJob(pin, jobId);
  if (!job) throw new Error('job-not-found');
  return job;
}

/**
 * A notes text that only admins may see must not lie where every member reads. The rules refuse one in the wrong place, and a
 * move that would undo what somebody has written since: then the write begins anew.
 */
async function upToDate(write: () => Promise<void>): Promise<void> {
  for (let tries = 1; ; tries++) {
    try {
      return await write();
    } catch (error) {
      if (tries === MOST_TRIES || !isPermissionDenied(error)) throw error;
    }
  }
}

const isHidden = (privacyLevels: Job['privacyLevels']): boolean => privacyLevels?.notes === PrivacyLevels.ADMIN;

async function placeOfDetails(pin: string, jobId: string): Promise<string> {
  const { privacyLevels } = await requireJob(pin, jobId);
  return isHidden(privacyLevels) ? `JobDetails/${pin}/${jobId}` : `Jobs/${pin}/${jobId}/details`;
}

async function movePrivacy(pin: string, jobId: string, privacyLevels: Job['privacyLevels']): Promise<void> {
  const job = await requireJob(pin, jobId);
  const hides = isHidden(privacyLevels);
  const paths: Record<string, unknown> = { [`Jobs/${pin}/${jobId}/privacyLevels`]: privacyLevels };
  if (hides !== isHidden(job.privacyLevels)) {
    const text = hides ? job.details : await getHiddenDetails(pin, jobId);
    paths[`Jobs/${pin}/${jobId}/details`] = hides ? null : text;
    paths[`JobDetails/${pin}/${jobId}`] = hides ? (text ?? null) : null;
  }
  await update(ref(database()), paths);
}
