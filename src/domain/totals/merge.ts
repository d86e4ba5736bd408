import type {
  BreakdownCategory,
  BreakdownEntry,
  TotalsBreakdown,
  TotalsData,
  TotalsSums,
  WorkDayPieceTotals,
} from '../records/totals';

const SUMS = [
  'duration',
  'cost',
  'paidBreakDuration',
  'regularDuration',
  'regularCost',
  'overtimeDuration',
  'overtimeCost',
  'statWorkedDuration',
  'statWorkedCost',
  'statDuration',
  'statOffCost',
  'statCost',
  'timeOffPaidDuration',
  'timeOffUnpaidDuration',
  'timeOffCost',
  'billableDuration',
  'billableCost',
  'paidDuration',
  'paidCost',
  'unpaidDuration',
  'unpaidCost',
] as const satisfies (keyof TotalsSums)[];

const BREAKDOWN_CATEGORIES = [
  'regular',
  'overtime',
  'statWorked',
  'statOff',
  'timeOffPaid',
  'timeOffUnpaid',
] as const satisfies BreakdownCategory[];

const NESTED_TOTALS = ['employeeTotals', 'taskTotals', 'jobTotals', 'holidayTotals', 'timeOffTotals'] as const;
export type NestedTotals = (typeof NESTED_TOTALS)[number];

/** The totals of nothing. */
export function makeDefaultTotalsData(): TotalsData {
  const totals: TotalsData = {
    breakdowns: {},
    paidBreakdowns: {},
    unpaidBreakdowns: {},
    wageNotSet: null,
    isPaid: null,
  };
  for (const name of SUMS) totals[name] = 0;
  return totals;
}

/** Adds a contribution to a target, which is changed in place and returned; the contribution stays as it is. */
export function mergePartialTotals(target: TotalsData, contribution: TotalsData): TotalsData {
  addSums(target, contribution);
  mergeMarks(target, contribution);
  for (const name of ['breakdowns', 'paidBreakdowns', 'unpaidBreakdowns'] as const) {
    const breakdown = contribution[name];
    if (breakdown) mergeBreakdowns((target[name] ??= {}), breakdown);
  }
  if (contribution.workDays) (target.workDays ??= []).push(...contribution.workDays);
  for (const name of NESTED_TOTALS) {
    for (const [id, totals] of Object.entries(contribution[name] ?? {})) {
      mergePartialTotals(nestedTotals(target, name, id), totals);
    }
  }
  for (const [day, workDays] of Object.entries(contribution.workDayTotals ?? {})) {
    for (const [id, pieces] of Object.entries(workDays)) pieceTotals(target, day, id).push(...pieces);
  }
  for (const [employeeId, jobs] of Object.entries(contribution.workAllocation ?? {})) {
    for (const [jobId, tasks] of Object.entries(jobs)) {
      for (const [taskId, totals] of Object.entries(tasks)) {
        mergePartialTotals(allocatedTotals(target, employeeId, jobId, taskId), totals);
      }
    }
  }
  return target;
}

export function mergeBreakdowns(target: TotalsBreakdown, contribution: TotalsBreakdown): TotalsBreakdown {
  for (const category of BREAKDOWN_CATEGORIES) {
    for (const [rate, entry] of Object.entries(contribution[category] ?? {})) {
      addToBreakdown(target, category, rate, entry);
    }
  }
  return target;
}

/** Files a contribution under one of its own nested maps, so that merging it adds to that entry's totals too. */
export function mergePartialNestedTotals(name: NestedTotals, id: string, contribution: TotalsData): void {
  // The map that is being filled stays out of its own entries.
  mergePartialTotals(nestedTotals(contribution, name, id), { ...contribution, [name]: undefined });
}

/** One unpaid part, or one without a wage, marks the whole. */
export function mergeMarks(target: TotalsData, { isPaid, wageNotSet }: TotalsData): void {
  if (isPaid != null && target.isPaid !== false) target.isPaid = isPaid;
  if (wageNotSet != null && target.wageNotSet !== true) target.wageNotSet = wageNotSet;
}

/** Sums of nothing are left out: a range holds thousands of nested totals. */
export function addSums(target: TotalsSums, added: TotalsSums): void {
  for (const name of SUMS) {
    const amount = added[name];
    if (amount) target[name] = (target[name] ?? 0) + amount;
  }
}

export function addToBreakdown(
  target: TotalsBreakdown,
  category: BreakdownCategory,
  rate: string,
  { duration, cost, taskId, laborRate, employees }: BreakdownEntry,
): void {
  const entries = (target[category] ??= {});
  const entry = (entries[rate] ??= { duration: 0, cost: 0, taskId, laborRate, employees: [] });
  if (entry.duration === 0) entry.taskId = taskId;
  else if (duration > 0 && entry.taskId !== taskId) entry.taskId = null;
  entry.duration += duration;
  entry.cost += cost;
  entry.laborRate = laborRate;
  for (const id of employees) if (!entry.employees.includes(id)) entry.employees.push(id);
}

/** The entry of a nested map, empty when it is new. */
export function nestedTotals(totals: TotalsData, name: NestedTotals, id: string): TotalsData {
  return ((totals[name] ??= mapById())[id] ??= {});
}

export function pieceTotals(totals: TotalsData, day: string, workDayId: string): WorkDayPieceTotals[] {
  return (((totals.workDayTotals ??= mapById())[day] ??= mapById())[workDayId] ??= []);
}

export function allocatedTotals(totals: TotalsData, employeeId: string, jobId: string, taskId: string): TotalsData {
  const jobs = ((totals.workAllocation ??= mapById())[employeeId] ??= mapById());
  return ((jobs[jobId] ??= mapById())[taskId] ??= {});
}

/** Ids come from stored records: without a prototype, "__proto__" is a key like any other. */
function mapById<T>(): Record<string, T> {
  return Object.create(null);
}
