import { PrivacyLevels } from '@/domain/constants';
import type { Job } from '@/domain/records/job';
import { layChanges, type Lists, withoutUndefined } from '@/domain/utils/mergeChanges';
import type { Turn } from '@/services/server/inTurn';
import { saveForm } from '@/services/server/saveForm';
import { readShownJob } from './readJobs';

/** The company as the save began: another one may be open after the first wait. */
interface JobsAccess {
  pin: string;
  /** Whether the user is an admin there. */
  seesAll: boolean;
}

const LISTS: Lists = { accessList: 'ids', tasks: 'ids', notes: 'id', details: 'text' };

/**
 * Saves what was changed of a job since it was `opened`, which has the same fields as `edited`; null for a new one. Gives the
 * job back as it is then. `opening` is the same object for all tries of one form.
 */
export async function saveJob(
  { pin, seesAll }: JobsAccess,
  jobId: string,
  edited: Partial<Job>,
  opened: Partial<Job> | null,
  opening: object | null = opened,
): Promise<Job> {
  const path = `Jobs/${pin}/${jobId}`;
  const work = async (start: Partial<Job> | null, turn: Turn): Promise<Job> => {
    const stored = await readShownJob(pin, jobId, seesAll);
    if (!stored && (start || turn.arrived !== undefined)) throw new Error('job-not-found');
    if (stored && turn.arrived !== undefined) return stored;
    const changes = stored ? layChanges({ ...stored }, { ...start }, { ...edited }, LISTS) : edited;
    const saved = { ...stored, ...changes } as Job;
    await turn.write(stored ? changePaths(pin, saved, changes) : { [path]: withoutUndefined(saved) });
    return saved;
  };
  return saveForm(pin, `jobs/${jobId}`, { opened, edited, opening }, work, [path]);
}

function changePaths(pin: string, saved: Job, changes: Partial<Job>): Record<string, unknown> {
  const path = `Jobs/${pin}/${saved.id}`;
  const paths: Record<string, unknown> = {};
  for (const [field, value] of Object.entries(changes)) paths[`${path}/${field}`] = withoutUndefined(value ?? null);

  // A notes text that only admins may see must not lie where every member reads it.
  const { details = null, privacyLevels } = saved;
  const isHidden = privacyLevels?.notes === PrivacyLevels.ADMIN;
  const moves = 'privacyLevels' in changes;
  if (moves || 'details' in changes) paths[`${path}/details`] = isHidden ? null : details;
  if (moves || (isHidden && 'details' in changes)) paths[`JobDetails/${pin}/${saved.id}`] = isHidden ? details : null;
  return paths;
}
