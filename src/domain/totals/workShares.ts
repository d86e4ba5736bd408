import type { TotalsBreakdown, TotalsData, TotalsSums } from '../records/totals';
import type { WorkDay } from '../records/workDay';
import { addSums, addToBreakdown, allocatedTotals, nestedTotals } from './merge';
import type { RatedTime } from './ratedTime';

/**
 * The time of one person on one task of one job, of one kind at one rate. Totals of a range are made of these: its pieces
 * are many, its shares few. So each piece is added up once, and each share then goes to all the totals that it belongs to.
 */
export interface WorkShare extends RatedTime {
  employeeId: string;
  jobId: string | null;
  taskId: string | null;
  isPaid: boolean;
  paidBreakDuration: number;
  billableDuration: number;
  billableCost: number;
  /** Of the piece counted last: where shares meet at one rate, the latest tells how the rate came about. */
  order: number;
}

export interface WorkShares {
  /** In the order in which they were first met. */
  all: WorkShare[];
  /** By person, job and paid mark, so that a piece is compared with a few only. */
  groups: Map<string, WorkShare[]>;
  pieces: number;
}

export function findShareGroup(shares: WorkShares, { employeeID, jobId, paid }: WorkDay): WorkShare[] {
  const key = `${employeeID}/${jobId || ''}/${Boolean(paid)}`;
  let group = shares.groups.get(key);
  if (!group) shares.groups.set(key, (group = []));
  return group;
}

export function collectWorkShare(shares: WorkShares, group: WorkShare[], added: WorkShare): void {
  const { category, taskId, laborRate } = added;
  added.order = shares.pieces++;
  const share = group.find(
    (other) =>
      other.category === category && other.laborRate.modifiedRate === laborRate.modifiedRate && other.taskId === taskId,
  );
  if (!share) {
    group.push(added);
    shares.all.push(added);
    return;
  }
  share.duration += added.duration;
  share.cost += added.cost;
  share.paidBreakDuration += added.paidBreakDuration;
  share.billableDuration += added.billableDuration;
  share.billableCost += added.billableCost;
  share.laborRate = laborRate;
  share.order = added.order;
}

/** Adds the shares to the whole, to their people, tasks and jobs, and to each person's part of these. */
export function fileWorkShares(
  shares: WorkShares,
  totals: TotalsData,
  options: { showJobTotals?: boolean; showWorkAllocation?: boolean },
): void {
  const filed = shares.all.map((share) => {
    const wholes = findWholes(totals, share.employeeId, options.showJobTotals && share.jobId);
    return { share, wholes, targets: [...wholes, ...findParts(totals, share, options)] };
  });
  for (const { share, targets } of filed) {
    const sums = toSums(share);
    for (const target of targets) addSums(target, sums);
  }
  for (const { share, wholes, targets } of filed.sort((a, b) => a.share.order - b.share.order)) {
    for (const target of targets) addEntry((target.breakdowns ??= {}), share);
    const marked = share.isPaid ? 'paidBreakdowns' : 'unpaidBreakdowns';
    for (const target of wholes) addEntry((target[marked] ??= {}), share);
  }
}

/** The totals of one piece alone. */
export function sumWorkShares(shares: readonly WorkShare[]): TotalsData {
  const totals: TotalsData = {};
  for (const share of shares) {
    addSums(totals, toSums(share));
    addEntry((totals.breakdowns ??= {}), share);
  }
  return totals;
}

/** The totals that know whole work days: of everybody, of the person, and of the job with that person's part. */
export function findWholes(totals: TotalsData, employeeId: string, jobId?: string | false | null): TotalsData[] {
  const jobs = jobId ? [nestedTotals(totals, 'jobTotals', jobId)] : [];
  return [totals, ...jobs].flatMap((whole) => [whole, nestedTotals(whole, 'employeeTotals', employeeId)]);
}

/** The totals that know only the time on a task. */
function findParts(
  totals: TotalsData,
  { employeeId, jobId, taskId }: WorkShare,
  { showJobTotals, showWorkAllocation }: { showJobTotals?: boolean; showWorkAllocation?: boolean },
): TotalsData[] {
  const parts: TotalsData[] = [];
  if (taskId) {
    const task = nestedTotals(totals, 'taskTotals', taskId);
    const employee = nestedTotals(totals, 'employeeTotals', employeeId);
    parts.push(task, nestedTotals(task, 'employeeTotals', employeeId), nestedTotals(employee, 'taskTotals', taskId));
    if (showJobTotals && jobId)
      parts.push(nestedTotals(nestedTotals(totals, 'jobTotals', jobId), 'taskTotals', taskId));
  }
  if (showWorkAllocation) parts.push(allocatedTotals(totals, employeeId, jobId ?? 'none', taskId ?? 'none'));
  return parts;
}

function toSums(share: WorkShare): TotalsSums {
  const { category, duration, cost, isPaid } = share;
  return {
    duration,
    cost,
    [`${category}Duration`]: duration,
    [`${category}Cost`]: cost,
    [isPaid ? 'paidDuration' : 'unpaidDuration']: duration,
    [isPaid ? 'paidCost' : 'unpaidCost']: cost,
    paidBreakDuration: share.paidBreakDuration,
    billableDuration: share.billableDuration,
    billableCost: share.billableCost,
    ...(category === 'statWorked' ? { statDuration: duration, statCost: cost } : {}),
  };
}

function addEntry(target: TotalsBreakdown, share: WorkShare): void {
  const { category, duration, cost, taskId, laborRate, employeeId } = share;
  const entry = { duration, cost, taskId, laborRate, employees: [employeeId] };
  addToBreakdown(target, category, laborRate.modifiedRate, entry);
}
