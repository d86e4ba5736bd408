import type { WorkDay } from '../records/workDay';

/** An immutable map of the store: from days to work days, or from employees or jobs to such maps. */
export interface WorkDaysCache {
  getIn(path: readonly string[]): unknown;
  /** Makes the maps that are missing on the way. */
  setIn(path: readonly string[], workDays: WorkDay[]): this;
  deleteIn(path: readonly string[]): this;
}

export interface WorkDaysCaches<ByDay extends WorkDaysCache, ByOwnerAndDay extends WorkDaysCache> {
  dailyCache: ByDay;
  employeeCache: ByOwnerAndDay;
  jobCache: ByOwnerAndDay;
}

/** Files loaded work days by day. */
export function formatWorkDays(workDays: readonly WorkDay[] | null | undefined): ReadonlyMap<string, WorkDay[]> {
  const byDay = new Map<string, WorkDay[]>();
  for (const workDay of Array.isArray(workDays) ? workDays : []) {
    const day = byDay.get(workDay.queryDate);
    if (day) day.push(workDay);
    else byDay.set(workDay.queryDate, [workDay]);
  }
  return byDay;
}

/**
 * What a read makes of a list. It may have waited for a connection: what has come into the list since it was `asked` for, has
 * changed there or has left it is newer than the answer. Where the server has news as well, the later version counts.
 */
export function takeRead(asked: readonly WorkDay[], held: readonly WorkDay[], read: readonly WorkDay[]): WorkDay[] {
  const before = new Map(asked.map((workDay) => [workDay.id, workDay]));
  const now = new Map(held.map((workDay) => [workDay.id, workDay]));
  const taken = read.flatMap((workDay) => {
    const [known, current] = [before.get(workDay.id), now.get(workDay.id)];
    if (current === known) return workDay;
    if (!current) return [];
    const isNews = versionOf(workDay) !== versionOf(known);
    return isNews && versionOf(workDay) > versionOf(current) ? workDay : current;
  });
  const ids = new Set(read.map(({ id }) => id));
  return [...taken, ...held.filter((workDay) => !ids.has(workDay.id) && before.get(workDay.id) !== workDay)];
}

const versionOf = (workDay?: WorkDay) => workDay?.updatedAt ?? 0;

/** Replaces the list's entry of the same id, or appends the work day. */
export function addToWorkDaysCache(workDay: WorkDay): (list?: readonly WorkDay[]) => WorkDay[] {
  return (list = []) =>
    list.some(({ id }) => id === workDay.id)
      ? list.map((entry) => (entry.id === workDay.id ? workDay : entry))
      : [...list, workDay];
}

export function deleteFromWorkDaysCache<Cache extends WorkDaysCache>(
  cache: Cache,
  path: readonly string[],
  workDay: Pick<WorkDay, 'id'>,
): Cache {
  const list = listAt(cache, path);
  const rest = list.filter(({ id }) => id !== workDay.id);
  if (rest.length === list.length) return cache;
  return rest.length > 0 ? cache.setIn(path, rest) : cache.deleteIn(path);
}

/** Takes a work day out of the lists of its old version and puts it into those of its new one; either may be missing. */
export function updateWorkDaysCache<ByDay extends WorkDaysCache, ByOwnerAndDay extends WorkDaysCache>(
  caches: WorkDaysCaches<ByDay, ByOwnerAndDay>,
  workDay: WorkDay | null | undefined,
  oldWorkDay: WorkDay | null | undefined,
): WorkDaysCaches<ByDay, ByOwnerAndDay> {
  let { dailyCache, employeeCache, jobCache } = caches;
  if (oldWorkDay?.employeeID && oldWorkDay.queryDate) {
    const { employeeID, queryDate, jobId } = oldWorkDay;
    employeeCache = deleteFromWorkDaysCache(employeeCache, [employeeID, queryDate], oldWorkDay);
    dailyCache = deleteFromWorkDaysCache(dailyCache, [queryDate], oldWorkDay);
    if (jobId) jobCache = deleteFromWorkDaysCache(jobCache, [jobId, queryDate], oldWorkDay);
  }
  if (workDay) {
    const { employeeID, queryDate, jobId } = workDay;
    employeeCache = addAt(employeeCache, [employeeID, queryDate], workDay);
    dailyCache = addAt(dailyCache, [queryDate], workDay);
    if (jobId) jobCache = addAt(jobCache, [jobId, queryDate], workDay);
  }
  return { dailyCache, employeeCache, jobCache };
}

function addAt<Cache extends WorkDaysCache>(cache: Cache, path: readonly string[], workDay: WorkDay): Cache {
  return cache.setIn(path, addToWorkDaysCache(workDay)(listAt(cache, path)));
}

function listAt(cache: WorkDaysCache, path: readonly string[]): WorkDay[] {
  const list = cache.getIn(path);
  return Array.isArray(list) ? list : [];
}
