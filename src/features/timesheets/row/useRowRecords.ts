import { useCallback } from 'react';
import { hasJobAccess } from '@/domain/company/people';
import type { WorkDay } from '@/domain/records/workDay';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany, getJobs, isAdmin as selectIsAdmin, makeUserCache } from '@/store/selectors';

/** Gives a list the props of a row that come from the store. */
export function useRowRecords() {
  const company = useAppSelector(getCompany);
  const activeUser = useAppSelector(getActiveUser);
  const isAdmin = useAppSelector(selectIsAdmin);
  const jobs = useAppSelector(getJobs);
  const users = useAppSelector(makeUserCache);
  return useCallback(
    (workDay: WorkDay) => {
      const job = jobs[workDay.jobId ?? ''] ?? null;
      return {
        workDay,
        job,
        company,
        activeUser,
        isAdmin,
        employee: users[workDay.employeeID],
        hasJobAccess: Boolean(company.openJobAccess) || hasJobAccess(job ?? {}, company, activeUser.id),
      };
    },
    [company, activeUser, isAdmin, jobs, users],
  );
}
