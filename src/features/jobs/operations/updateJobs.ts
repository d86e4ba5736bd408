import { increment, serverTimestamp } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Instruction } from '@/domain/records/instruction';
import type { Job } from '@/domain/records/job';
import { markPaths, saveMark, withStamps } from '@/features/instructions';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { readValue } from '@/services/firebase/database';
import { notify } from '@/services/reporting/notify';
import type { Turn } from '@/services/server/inTurn';
import { saveCommand } from '@/services/server/saveCommand';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { isAdmin } from '@/store/selectors/company';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { readShownJob } from './readJobs';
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

/** Sets or takes away the mark of a note, unless somebody else was faster. */
export function completeJobNote(job: Job, note: Instruction): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const submittedBy = getActiveUser(getState()).id ?? undefined;
    const seesAll = isAdmin(getState());
    const isMarked = !note.isMarked;
    const completedBy = isMarked ? submittedBy : null;
    dispatch({ type: ActionTypes.COMPLETE_JOB_NOTE, note });
    try {
      const path = `Jobs/${pin}/${job.id}`;
      const completion = isMarked ? { notesCompletedAt: serverTimestamp(), lastNoteCompleted: note.id } : {};
      const plan = ({ notes }: Job) => {
        const marks = markPaths(`${path}/notes`, notes, { id: note.id, isMarked, completedBy });
        return withStamps(marks, path, { submittedBy, ...completion });
      };
      // Whoever saves the list meanwhile has to read it again.
      await saveMark(path, plan, { [`Turns/${pin}/jobs/${job.id}/count`]: increment(1) });
      const saved = await readShownJob(pin, job.id, seesAll);
      if (!saved) throw new Error('job-not-found');
      if (!saved.name) notify(`invalid-job-data-completeJobNote ${JSON.stringify(saved)}`);
      dispatch(forCompany(pin, { type: ActionTypes.COMPLETE_JOB_NOTE_SUCCESS, job: saved }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.COMPLETE_JOB_NOTE_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}
