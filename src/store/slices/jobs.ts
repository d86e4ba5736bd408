/*
 * Keeps the jobs by id and the progress of loading, adding and updating them and of marking a note
 * as done. Single jobs come in from several sides, and most go through `withJob`, which leaves the
 * state alone if the record is the same object. Chat actions matter here as well: a reply to a
 * note changes the count on its job. A change of company or a sign-out clears everything.
 */
import { withoutKey } from '@/domain/recordedDates/idLists';
import type { Job } from '@/domain/records/job';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { notify } from '../crashReports';
import { keepRecords } from '../keepIdentity';
import { storeFields } from '../persistence/transforms';
import { countReply, findReplyTarget } from '../taskReplies';

export interface JobsState {
  /** By id. */
  data: Record<string, Job>;
  isLoading: boolean;
  addLoading: boolean;
  addSuccess: Job | null;
  addError: string | null;
  updateLoading: boolean;
  updateSuccess: boolean;
  updateError: string | null;
  /** The note whose mark is being saved. */
  completingNoteId: string | null;
  completingNoteError: string | null;
}

export const initialState: JobsState = {
  data: {},
  isLoading: false,
  addLoading: false,
  addSuccess: null,
  addError: null,
  updateLoading: false,
  updateSuccess: false,
  updateError: null,
  completingNoteId: null,
  completingNoteError: null,
};

/**
 * Only the jobs are named for storage, so a restart does not show an old save as still running.
 */
export const jobsTransform = storeFields(initialState, ['data']);

export function jobs(state = initialState, action: AppAction): JobsState {
  switch (action.type) {
    case ActionTypes.JOBS_REQUEST:
      return { ...state, isLoading: true };
    case ActionTypes.JOBS_REQUEST_SUCCESS:
      return { ...state, isLoading: false, data: keepRecords(state.data, action.jobs) };
    case ActionTypes.JOBS_REQUEST_FAILURE:
      return { ...state, isLoading: false };

    case ActionTypes.JOBS_ADD_REQUEST:
      return { ...state, addLoading: true, addSuccess: null, addError: null };
    case ActionTypes.JOBS_ADD_REQUEST_SUCCESS:
      return withJob({ ...state, addLoading: false, addSuccess: action.job }, action.job);
    case ActionTypes.JOBS_ADD_REQUEST_FAILURE:
      return { ...state, addLoading: false, addError: action.error };

    case ActionTypes.JOBS_UPDATE_REQUEST:
      return { ...state, updateLoading: true, updateError: null, updateSuccess: false };
    case ActionTypes.JOBS_UPDATE_REQUEST_SUCCESS: {
      const updated: JobsState = { ...state, updateLoading: false, updateSuccess: true };
      const job = state.data[action.jobId];
      // The job may have left `data` while the save ran. The save still ends as a success, but no
      // partial job is made from the update.
      if (!job) return updated;
      const merged = { ...job, ...action.update };
      // A job without a name is reported and still stored below.
      if (!merged.name) notify(`invalid-job-data-JOBS_UPDATE_REQUEST_SUCCESS ${JSON.stringify(merged)}`);
      // Filed under the id of the action, so the key does not depend on what the merged record
      // holds.
      return withJob(updated, merged, action.jobId);
    }
    case ActionTypes.JOBS_UPDATE_REQUEST_FAILURE:
      return { ...state, updateLoading: false, updateError: action.error };

    case ActionTypes.COMPLETE_JOB_NOTE:
      return { ...state, completingNoteId: action.note.id, completingNoteError: null };
    case ActionTypes.COMPLETE_JOB_NOTE_SUCCESS:
      // The action brings the whole job, so the note's new mark comes with it.
      return withJob({ ...state, completingNoteId: null }, action.job);
    case ActionTypes.COMPLETE_JOB_NOTE_FAILURE:
      return { ...state, completingNoteId: null, completingNoteError: action.error };

    case ActionTypes.LOAD_JOB_SUCCESS:
      return withJob(state, action.job);
    case 'ADD_JOB':
      return withJob(state, action.job, action.id);
    case 'DELETE_JOB':
      // For an unknown id the same state goes back, and nothing that compares by reference sees a
      // change.
      return action.id in state.data ? { ...state, data: withoutKey(state.data, action.id) } : state;

    case ActionTypes.LOAD_CHAT_HISTORY_REQUEST_SUCCESS:
      // Jobs that come with the chat history are added to those present or replace them by id; no
      // others are dropped. An empty answer keeps the state as it is.
      return Object.keys(action.jobs).length > 0 ? { ...state, data: { ...state.data, ...action.jobs } } : state;
    case ActionTypes.ADD_MESSAGE_SUCCESS:
    case ActionTypes.DELETE_MESSAGE_SUCCESS: {
      // `findReplyTarget` may find nothing; the empty object then leaves both names undefined, and
      // the check below ends the case.
      const { jobId, instructionId } = findReplyTarget(action, 'job') ?? {};
      const job = jobId && state.data[jobId];
      if (!job || !instructionId) return state;
      // `countReply` gets the action itself, since one case serves both a message added and a
      // message deleted.
      return withJob(state, countReply(job, 'notes', instructionId, action), jobId);
    }

    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}

function withJob(state: JobsState, job: Job, id = job.id): JobsState {
  // The test is by identity: an equal copy still makes a new state. `id` can differ from `job.id`
  // only if the caller passes it.
  return state.data[id] === job ? state : { ...state, data: { ...state.data, [id]: job } };
}
