import { serverTimestamp } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Instruction } from '@/domain/records/instruction';
import type { Job } from '@/domain/records/job';
import { changedFields, startOfEdit } from '@/domain/utils/mergeChanges';
import { markPaths, saveMark, withStamps } from '@/features/instructions';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { notify } from '@/services/reporting/notify';
import { recallTries } from '@/services/server/recallTries';
import { savePlaces } from '@/services/server/savePlaces';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany, getJobs } from '@/store/selectors/getters';
import { readShownJob } from './readJobs';
import { SHARED_FIELDS, writeFields } from './writeJob';

/** Changes the given fields of a job. `opened` has them as the editing began: what others changed since then stays. */
export function updateJob(jobId: string, update: Partial<Job>, opened: Partial<Job>): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.JOBS_UPDATE_REQUEST, jobId, update });
    try {
      const fields = Object.keys(update) as (keyof Job)[];
      const before: Partial<Job> = Object.fromEntries(fields.map((field) => [field, opened[field]]));
      const saved = await recallTries(opened, update, async (tries) => {
        const sent = tries.map((earlier) => earlier.edited);
        if (sent.length === 0) return writeFields(pin, jobId, update, before);
        const stored = await dispatch(readShownJob(pin, jobId));
        if (!stored) throw new Error('job-not-found');
        const start = startOfEdit(stored, before, sent, update, SHARED_FIELDS);
        return { ...stored, ...(await writeFields(pin, jobId, changedFields(start, update), before, sent)) };
      });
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
    const { id } = job;
    void logFirebaseEvent('archiveJob');
    await writeFields(pin, id, { archived }, job);
    const held = getJobs(getState())[id] ?? job;
    dispatch(forCompany(pin, { type: 'ADD_JOB', id, job: { ...held, archived } }));
  };
}

/** Its files, work days and schedules stay. */
export function deleteJob(jobId: string): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    void logFirebaseEvent('deleteJob');
    await savePlaces({ [`Jobs/${pin}/${jobId}`]: null, [`JobDetails/${pin}/${jobId}`]: null });
    dispatch(forCompany(pin, { type: 'DELETE_JOB', id: jobId }));
  };
}

/** Sets or takes away the mark of a note, unless somebody else was faster. */
export function completeJobNote(job: Job, note: Instruction): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const submittedBy = getActiveUser(getState()).id ?? undefined;
    const isMarked = !note.isMarked;
    const completedBy = isMarked ? submittedBy : null;
    dispatch({ type: ActionTypes.COMPLETE_JOB_NOTE, note });
    try {
      const path = `Jobs/${pin}/${job.id}`;
      const completion = isMarked ? { notesCompletedAt: serverTimestamp(), lastNoteCompleted: note.id } : {};
      await saveMark<Job>(path, ({ notes }) => {
        const marks = markPaths(`${path}/notes`, notes, { id: note.id, isMarked, completedBy });
        return withStamps(marks, path, { submittedBy, ...completion });
      });
      const saved = await dispatch(readShownJob(pin, job.id));
      if (!saved) throw new Error('job-not-found');
      if (!saved.name) notify(`invalid-job-data-completeJobNote ${JSON.stringify(saved)}`);
      dispatch(forCompany(pin, { type: ActionTypes.COMPLETE_JOB_NOTE_SUCCESS, job: saved }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.COMPLETE_JOB_NOTE_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}
