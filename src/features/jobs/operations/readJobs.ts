import { PrivacyLevels } from '@/domain/constants';
import type { Job } from '@/domain/records/job';
import { withLists } from '@/domain/utils/storedLists';
import { readValue } from '@/services/firebase/database';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { isAdmin } from '@/store/selectors/company';
import { getCompany } from '@/store/selectors/getters';
import { withDetails } from '../listeners/jobs';

/** Reads one job of the active company into the store. Null when there is none. */
export function loadJob(jobId: string): AppThunk<Promise<Job | null>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) throw new Error('missing-company');
    const job = await readShownJob(pin, jobId, isAdmin(getState()));
    if (job) dispatch(forCompany(pin, { type: ActionTypes.LOAD_JOB_SUCCESS, job }));
    return job;
  };
}

/** A job as this user sees it: admins of its company see all of it. */
export async function readShownJob(pin: string, jobId: string, seesAll: boolean): Promise<Job | null> {
  const job = await getJob(pin, jobId);
  const hasMore = seesAll && job?.privacyLevels?.notes === PrivacyLevels.ADMIN;
  return hasMore ? withDetails(job, await getHiddenDetails(pin, jobId)) : job;
}

/** Null when there is none. */
export async function getJob(pin: string, jobId: string): Promise<Job | null> {
  // An id may come from an address, and must not lead into a job.
  if (jobId.includes('/')) return null;
  return withLists(await readValue<Job>(`Jobs/${pin}/${jobId}`));
}

/** The notes text of a job while only admins may see it. */
export function getHiddenDetails(pin: string, jobId: string): Promise<string | null> {
  return readValue(`JobDetails/${pin}/${jobId}`);
}
