import type { PrivacyLevels } from '@/domain/constants';
import { extractError } from '@/domain/utils/errors';
import type { FileRecord } from '@/domain/records/file';
import type { Job } from '@/domain/records/job';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { requireConnection } from '@/services/server/saveOnline';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { isAdmin } from '@/store/selectors/company';
import { getCompany } from '@/store/selectors/getters';
import { deleteFiles, storeFiles } from './files';
import { updateFolder } from './folders';
import { getJob } from './readJobs';
import { saveJob } from './saveJob';

export interface FileChanges {
  /** Uploaded ones to put into the job's folder. */
  files?: readonly FileRecord[];
  deletedFiles?: readonly FileRecord[];
  /** Of the folder, when one was chosen. */
  privacy?: PrivacyLevels;
  /** As its editor shows the folder. */
  shownPrivacy?: PrivacyLevels;
}

/**
 * Saves a new or an edited job. `opened` is the job as its editor began with it, null for a new one: what others changed
 * since then stays. Resolves to the job as it is stored.
 */
export function addJob(job: Job, opened: Job | null, fileChanges: FileChanges = {}): AppThunk<Promise<Job>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const seesAll = isAdmin(getState());
    void logFirebaseEvent('addJob');
    dispatch({ type: ActionTypes.JOBS_ADD_REQUEST, job });
    let saved: Job;
    try {
      await requireConnection();
      if (opened && !(await getJob(pin, job.id))) throw new Error('job-not-found');
      await saveFiles(pin, job.id, fileChanges);
      saved = await saveJob({ pin, seesAll }, job.id, job, opened);
    } catch (error) {
      dispatch({ type: ActionTypes.EMIT_EVENT, event: 'SERVER_ERROR' });
      dispatch(forCompany(pin, { type: ActionTypes.JOBS_ADD_REQUEST_FAILURE, error: extractError(error) }));
      throw error;
    }
    dispatch({ type: ActionTypes.EMIT_EVENT, event: 'ADD_JOB_SUCCESS' });
    dispatch(forCompany(pin, { type: ActionTypes.JOBS_ADD_REQUEST_SUCCESS, job: saved }));
    return saved;
  };
}

async function saveFiles(pin: string, jobId: string, changes: FileChanges): Promise<void> {
  const { files, deletedFiles, privacy, shownPrivacy } = changes;
  const folder = privacy ? { privacy } : {};
  if (files?.length) await storeFiles(pin, jobId, files, folder, true, shownPrivacy);
  if (deletedFiles?.length) await deleteFiles(pin, jobId, deletedFiles, folder);
  if (privacy && !files?.length && !deletedFiles?.length) await updateFolder(pin, jobId, folder, true);
}
