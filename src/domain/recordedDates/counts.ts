import { checkUserIdHasRole, type EmployeesById } from '../company/people';
import type { Company } from '../records/company';
import type { RecordedDate } from '../records/recordedDate';
import type { Maybe } from '../utils/types';
import type { IdLists } from './idLists';

/** How many work days a day's record lists, in all or for a user, a job or the people of a role. */
export function numberOfRecordedWorkDays(
  employees: Maybe<EmployeesById>,
  company: Maybe<Company>,
  record: Maybe<{ user?: IdLists; job?: IdLists }>,
  userId?: Maybe<string>,
  jobId?: Maybe<string>,
  roleId?: Maybe<string>,
): number {
  if (!record) return 0;
  const jobIds = jobId ? (record.job?.[jobId] ?? []) : null;
  if (userId) {
    const ids = record.user?.[userId] ?? [];
    return jobIds ? jobIds.filter((id) => ids.includes(id)).length : ids.length;
  }
  if (!jobIds) return numberFromUserEntries(employees, company, record.user, roleId);
  if (!roleId) return jobIds.length;
  const ids = idsOfRole(employees, company, record.user, roleId);
  return jobIds.filter((id) => ids.has(id)).length;
}

export function numberOfRecordedSchedules(
  employees: Maybe<EmployeesById>,
  company: Maybe<Company>,
  record: Maybe<RecordedDate>,
  userId?: Maybe<string>,
  jobId?: Maybe<string>,
  roleId?: Maybe<string>,
): number {
  return numberOfRecordedWorkDays(employees, company, record?.schedule, userId, jobId, roleId);
}

/** How many different ids the lists of the role's people hold; a schedule stands in several. */
export function numberFromUserEntries(
  employees: Maybe<EmployeesById>,
  company: Maybe<Company>,
  entries: Maybe<IdLists>,
  roleId?: Maybe<string>,
): number {
  return idsOfRole(employees, company, entries, roleId).size;
}

function idsOfRole(
  employees: Maybe<EmployeesById>,
  company: Maybe<Company>,
  entries: Maybe<IdLists>,
  roleId: Maybe<string>,
): Set<string> {
  const ids = new Set<string>();
  for (const [userId, list] of Object.entries(entries ?? {})) {
    if (Array.isArray(list) && checkUserIdHasRole(company, employees, userId, roleId))
      list.forEach((id) => ids.add(id));
  }
  return ids;
}
