import { increment, serverTimestamp } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Instruction } from '@/domain/records/instruction';
import type { Job } from '@/domain/records/job';
import { markPaths, saveMark, withStamps } from '@/features/instructions';
import { notify } from '@/services/reporting/notify';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { isAdmin } from '@/store/selectors/company';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { readShownJob } from './readJobs';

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
