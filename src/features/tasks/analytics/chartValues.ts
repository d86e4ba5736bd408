import { type EmployeesById, getEmployeeOrOwnerProfile } from '@/domain/company/people';
import { addDays, daysBetween, HOUR_MS } from '@/domain/dates/dates';
import { modifyWage } from '@/domain/pay/laborRates';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDayTask } from '@/domain/records/task';
import type { WorkDay } from '@/domain/records/workDay';
import type { DataFilter } from './filters';

/** For each measure, by task id: one number for each date group. */
export type ChartValues = Record<DataFilter, Map<string, number[]>>;

const MAX_POINTS = 8;

/** The range in at most eight parts of equal length; the last may be shorter. */
export const makeDateGroups = (range: DateRange): DateRange[] => splitRange(range, groupSize(range));

export function splitRange({ start, end }: DateRange, days: number): DateRange[] {
  return Array.from({ length: Math.ceil((daysBetween(start, end) + 1) / days) }, (_, index) => {
    const last = addDays(start, (index + 1) * days - 1);
    return { start: addDays(start, index * days), end: last < end ? last : end };
  });
}

interface ChartInput {
  workDays: readonly WorkDay[];
  range: DateRange;
  /** "" for all tasks. */
  taskFilter: string;
  tasks: { get(id: string): WorkDayTask | undefined };
  employees: EmployeesById;
  company: Company;
}

/** All measures in one pass over the finished runs. Costs are at the task's plain rates, without overtime or premiums. */
export function sumChartValues({ workDays, range, taskFilter, tasks, employees, company }: ChartInput): ChartValues {
  const values: ChartValues = { duration: new Map(), laborCost: new Map(), billableCost: new Map() };
  const [size, points] = [groupSize(range), makeDateGroups(range).length];
  const add = (measure: DataFilter, taskId: string, point: number, amount: number) => {
    const line = values[measure].get(taskId) ?? Array.from({ length: points }, () => 0);
    line[point] = (line[point] ?? 0) + (amount || 0);
    values[measure].set(taskId, line);
  };
  for (const { tasks: runs, queryDate, employeeID } of workDays) {
    if (!runs || queryDate < range.start || queryDate > range.end) continue;
    const point = Math.floor(daysBetween(range.start, queryDate) / size);
    const wage = getEmployeeOrOwnerProfile(employeeID, employees, company)?.wage || '0';
    for (const { taskId, duration } of runs) {
      const task = tasks.get(taskId);
      if (!task || (taskFilter && taskFilter !== taskId)) continue;
      const hours = duration / HOUR_MS;
      add('duration', taskId, point, hours);
      add('laborCost', taskId, point, hours * laborRate(task, Number(wage)));
      if (task.billable) add('billableCost', taskId, point, hours * billableRate(task, wage));
    }
  }
  return values;
}

const groupSize = ({ start, end }: DateRange): number => Math.ceil((daysBetween(start, end) + 1) / MAX_POINTS);

function laborRate(
  { modifiesBaseWage, baseWageModifierType, baseWageModifierValue }: WorkDayTask,
  wage: number,
): number {
  const value = Number(baseWageModifierValue);
  if (!modifiesBaseWage) return wage;
  if (baseWageModifierType === 'fixed') return value;
  if (baseWageModifierType === 'percent') return wage * value;
  return baseWageModifierType === 'flatAmount' ? wage + value : wage;
}

const billableRate = (task: WorkDayTask, wage: string): number =>
  Number(modifyWage(wage, task.billableRate, task.billableRateModifierType ?? 'fixed'));
