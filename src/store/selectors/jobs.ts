import { createSelector } from 'reselect';
import { hasJobAccess } from '@/domain/company/people';
import type { Job } from '@/domain/records/job';
import { compareTexts } from '@/domain/utils/compareTexts';
import { notify } from '../crashReports';
import type { RootState } from '../rootReducer';
import { getActiveUser, getCompany, getJobs } from './getters';

/** Every job that can be worked on, whoever may open it. */
export const jobPickerList = createSelector([getJobs], (jobs) =>
  Object.values(jobs)
    .filter(({ archived }) => !archived)
    .sort(compareNames),
);

const selectVisibleJobs = createSelector(
  [getJobs, getCompany, (state: RootState) => getActiveUser(state).id],
  (jobs, company, userId) =>
    Object.values(jobs).filter((job) => company.openJobAccess || hasJobAccess(job, company, userId)),
);

// The jobs that the user may open

export const sortJobsByName = createSelector([selectVisibleJobs], (jobs) =>
  jobs.filter(({ archived }) => !archived).sort(compareNamesAndReport),
);
export const selectArchivedJobs = createSelector([selectVisibleJobs], (jobs) =>
  jobs.filter(({ archived }) => archived).sort(compareNamesAndReport),
);

/** A damaged record may lack its name. */
function compareNames(a: Partial<Job>, b: Partial<Job>): number {
  return compareTexts((a.name ?? '').toUpperCase(), (b.name ?? '').toUpperCase());
}

function compareNamesAndReport(a: Job, b: Job): number {
  if (!a.name || !b.name) notify(`invalid-job-data ${describeNameless('a', a)} ${describeNameless('b', b)}`);
  return compareNames(a, b);
}

function describeNameless(label: string, job: Job): string {
  return job.name ? '' : `${label}: ${JSON.stringify(job)}`;
}
