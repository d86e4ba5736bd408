import { PrivacyLevels } from '@/domain/constants';
import { isPermissionDenied } from '@/domain/utils/errors';
import { type Lists, mergeField, startOfEdit } from '@/domain/utils/mergeChanges';
import type { Job } from '@/domain/records/job';
import { requireConnection } from '@/services/server/saveOnline';
import { savePlaces } from '@/services/server/savePlaces';
import { getHiddenDetails, getJob } from './readJobs';

/** What several people fill. Each of these is laid over what is stored at that moment. */
export const SHARED_FIELDS: Lists = { accessList: 'ids', tasks: 'ids', notes: 'id', details: 'text' };

const MOST_TRIES = 5;

/**
 * Writes these fields only, and gives them back as they are stored then. `opened` is the job as the editor began with it, and
 * `sent` are earlier tries, which may have arrived. One that was deleted meanwhile does not come back.
 */
export async function writeFields(
  pin: string,
  jobId: string,
  fields: Partial<Job>,
  opened: Partial<Job> | null,
  sent: readonly Partial<Job>[] = [],
): Promise<Partial<Job>> {
  const path = `Jobs/${pin}/${jobId}`;
  const { privacyLevels, details, ...others } = fields;
  const layOver = (field: string, value: unknown) => {
    const key = SHARED_FIELDS[field];
    if (!key) return value;
    const only = (job: object) => ({ [field]: job[field as keyof typeof job] });
    return (stored: unknown) => {
      const start = startOfEdit(
        { [field]: stored },
        opened && only(opened),
        sent.map(only),
        only(fields),
        SHARED_FIELDS,
      );
      return mergeField(key, stored, start[field], value);
    };
  };
  const writeOthers = async () => {
    const places = Object.entries(others).map(([field, value]) => [`${path}/${field}`, layOver(field, value)]);
    const saved = await savePlaces(Object.fromEntries(places));
    return Object.fromEntries(Object.keys(others).map((field) => [field, saved[`${path}/${field}`]]));
  };
  const writeDetails = async () => {
    const place = await placeOfDetails(pin, jobId);
    return { details: (await savePlaces({ [place]: layOver('details', details) }))[place] };
  };

  await requireConnection();
  await requireJob(pin, jobId);
  try {
    const saved = await Promise.all([
      writeOthers(),
      details !== undefined && upToDate(writeDetails),
      privacyLevels && upToDate(() => movePrivacy(pin, jobId, privacyLevels)),
    ]);
    return Object.assign({}, ...saved);
  } catch (error) {
    if (isPermissionDenied(error)) await requireJob(pin, jobId);
    throw error;
  }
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
async function upToDate<Saved>(write: () => Promise<Saved>): Promise<Saved> {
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

async function movePrivacy(pin: string, jobId: string, privacyLevels: Job['privacyLevels']): Promise<Partial<Job>> {
  const job = await requireJob(pin, jobId);
  const hides = isHidden(privacyLevels);
  const places: Record<string, unknown> = { [`Jobs/${pin}/${jobId}/privacyLevels`]: privacyLevels };
  if (hides !== isHidden(job.privacyLevels)) {
    const text = hides ? job.details : await getHiddenDetails(pin, jobId);
    places[`Jobs/${pin}/${jobId}/details`] = hides ? null : text;
    places[`JobDetails/${pin}/${jobId}`] = hides ? text : null;
  }
  await savePlaces(places);
  return { privacyLevels };
}
