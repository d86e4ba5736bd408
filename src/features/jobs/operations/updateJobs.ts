import { extractError } from '@/domain/utils/errors';
import type { Job } from '@/domain/records/job';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { readValue } from '@/services/firebase/database';
import type { Turn } from '@/services/server/inTurn';
import { saveCommand } from '@/services/server/saveCommand';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { isAdmin } from '@/store/selectors/company';
import { getCompany } from '@/store/selectors/getters';
import { saveJob } from './saveJob';

/** Changes the given fields of a job. `opened` has them as the editing began: what others changed since then stays. */
export function updateJob(jobId: string, update: Partial<Job>, opened: Partial<Job>): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const seesAll = isAdmin(getState());
    dispatch({ type: ActionTypes.JOBS_UPDATE_REQUEST, jobId, update });
    try {
      const fields = Object.keys(update) as (keyof Job)[];
      const before: Partial<Job> = Object.fromEntries(fields.map((field) => [field, opened[field]]));
      const saved = await saveJob({ pin, seesAll }, jobId, update, before, opened);
      dispatch(forCompany(pin, { type: ActionTypes.JOBS_UPDATE_REQUEST_SUCCESS, jobId, update: saved }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.JOBS_UPDATE_REQUEST_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

/** Archives a job or restores it. */
export function archiveJob(job: Job, archived: boolean): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const seesAll = isAdmin(getState());
    const { id } = job;
    void logFirebaseEvent('archiveJob');
    const saved = await saveJob({ pin, seesAll }, id, { archived }, { archived: !archived });
    dispatch(forCompany(pin, { type: 'ADD_JOB', id, job: saved }));
  };
}

/** Deletes a job as the user was `asked` about it: one that was restored since stays. Its files, work days and schedules do, too. */
export function deleteJob(asked: Pick<Job, 'id' | 'archived'>): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const { id } = asked;
    const path = `Jobs/${pin}/${id}`;
    void logFirebaseEvent('deleteJob');
    const remove = async (turn: Turn) => {
      const stored = await readValue<Job>(path);
      if (asked.archived && stored && !stored.archived) throw new Error('job-restored');
      if (stored) await turn.write({ [path]: null, [`JobDetails/${pin}/${id}`]: null });
    };
    await saveCommand(pin, `jobs/${id}`, [path], remove);
    dispatch(forCompany(pin, { type: 'DELETE_JOB', id }));
  };
}
