import { orderByKey, query, ref } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Job } from '@/domain/records/job';
import { withLists } from '@/domain/utils/storedLists';
import { database } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { isAdmin } from '@/store/selectors/company';
import { getCompany } from '@/store/selectors/getters';

/** What two listeners delivered last. Notes texts that only admins may see lie apart from the jobs. */
interface LiveJobs {
  pin: string;
  jobs?: Record<string, Job>;
  details?: Record<string, string>;
}

let live: LiveJobs = { pin: '' };

/** Keeps the active company's jobs as they are stored. */
export function listenJobs(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.JOBS_REQUEST });
    // They may be from before a sign-out.
    live = { ...live, jobs: undefined };
    return addRealtimeListener(
      'jobs',
      query(ref(database(), `Jobs/${pin}`), orderByKey()),
      (snapshot) => dispatch(deliver(pin, { jobs: snapshot.val() ?? {} })),
      (error) => dispatch(forCompany(pin, { type: ActionTypes.JOBS_REQUEST_FAILURE, error: extractError(error) })),
    );
  };
}

/** For admins: lays the notes texts that others do not see over the jobs. */
export function listenJobDetails(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const stop = addRealtimeListener('job_details', ref(database(), `JobDetails/${pin}`), (snapshot) =>
      dispatch(deliver(pin, { details: snapshot.val() ?? {} })),
    );
    return () => {
      stop();
      // The right to see them may be gone.
      dispatch(deliver(pin, {}));
    };
  };
}

/** The notes text that only admins see belongs to the job wherever the app shows it. */
export function withDetails(job: Job, details: string | null | undefined): Job {
  return details == null ? job : { ...job, details };
}

function deliver(pin: string, records: Pick<LiveJobs, 'jobs' | 'details'>): AppThunk {
  return (dispatch, getState) => {
    live = { ...(live.pin === pin ? live : { pin }), ...records };
    const { jobs } = live;
    if (!jobs) return;
    const details = isAdmin(getState()) ? live.details : undefined;
    // While a deleted job is being saved, the device has only the saved fields.
    const whole = Object.entries(jobs).filter(([, job]) => job.id);
    const merged = whole.map(([id, job]) => [id, withDetails(withLists(job), details?.[id])]);
    dispatch(forCompany(pin, { type: ActionTypes.JOBS_REQUEST_SUCCESS, jobs: Object.fromEntries(merged) }));
  };
}
