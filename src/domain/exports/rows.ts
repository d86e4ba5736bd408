/*
 * Turns calculated totals and their records into rows of finished text cells. A typical builder
 * makes a cell writer for the country and format, prepares its cells under the column keys and
 * lets `makeRow` pick those that the headers name, in their order. The rates and distribution
 * builders have fixed columns and return their cells by position instead. Quoting and currency are
 * settled in the writer, so the cells must not be escaped again later.
 */
import { ExportFormats } from '../constants';
import { dayjs, parseTime, wallClock } from '../dates/dates';
import type { Holiday } from '../records/holiday';
import type { Job } from '../records/job';
import type { Employee } from '../records/people';
import type { WorkDayTask } from '../records/task';
import type { TimeOffPolicy } from '../records/timeOff';
import type { BreakdownCategory, TotalsBreakdown, TotalsData, WorkDayPieceTotals } from '../records/totals';
import type { WorkDay } from '../records/workDay';
import type { Maybe } from '../utils/types';
import {
  type CellWriter,
  type ExportTimeFormat,
  getJobName,
  getNotes,
  getTaskName,
  makeCellWriter,
  NONE,
} from './cells';
import type {
  DateTotalsValues,
  EmployeeTotalsValues,
  ExportHeader,
  HolidayTotalsValues,
  JobTotalsValues,
  TaskEntryValues,
  TimeOffTotalsValues,
} from './headers';

// Every builder returns one cell per header. `country` is the company's current `locale`, which decides the currency.

type Country = string | undefined;

const NO_WAGE = 'Set Wage';

export function getEmployeeTotalsValues(
  employee: Employee,
  totals: TotalsData,
  country: Country,
  headers: readonly ExportHeader<EmployeeTotalsValues>[],
  format: ExportFormats,
  timeFormat: ExportTimeFormat,
): string[] {
  const write = makeCellWriter(country, format, timeFormat);
  // An empty string or '0' becomes 0 and an undefined or unreadable wage NaN, all of which count
  // as no wage.
  const hasWage = Boolean(Number(employee.wage));
  // The shared cells are spread first, so that `totalPay` below replaces theirs; the other way
  // round, a cost would print beside `Set Wage`.
  return makeRow(headers, write, {
    ...employeeTotalsCells(totals, write),
    name: write.typed(employee.name),
    wage: hasWage ? write.money(employee.wage) : write.plain(NO_WAGE),
    totalPay: hasWage ? write.money(totals.cost) : write.plain(NO_WAGE),
  });
}

/** The last row of the employee summary: the sums of the whole report. */
export function getEmployeeTotalsFooterValues(
  totals: TotalsData,
  country: Country,
  headers: readonly ExportHeader<EmployeeTotalsValues>[],
  format: ExportFormats,
  timeFormat: ExportTimeFormat,
): string[] {
  const write = makeCellWriter(country, format, timeFormat);
  // Gives no name or wage, so `makeRow` leaves those blank; the employee summary drops the name
  // header and puts its own label first.
  return makeRow(headers, write, employeeTotalsCells(totals, write));
}

export function getJobTotalsValues(
  job: Maybe<Job>,
  totals: TotalsData,
  country: Country,
  headers: readonly ExportHeader<JobTotalsValues>[],
  format: ExportFormats,
  timeFormat: ExportTimeFormat,
): string[] {
  const write = makeCellWriter(country, format, timeFormat);
  // `statPay` takes just the pay for work done on holidays here, whereas the employee and day rows
  // add `statOffCost` to it.
  return makeRow(headers, write, {
    ...hourCells(totals, write),
    name: write.typed(getJobName(job)),
    statPay: write.money(totals.statWorkedCost),
    totalCost: write.money(totals.cost),
  });
}

/** One piece of a work day. */
export function getDateTotalsValues(
  totals: WorkDayPieceTotals,
  day: string,
  employee: Employee,
  workDay: Maybe<WorkDay>,
  job: Maybe<Job>,
  task: Maybe<WorkDayTask>,
  country: Country,
  headers: readonly ExportHeader<DateTotalsValues>[],
  format: ExportFormats,
  timeFormat: ExportTimeFormat,
): string[] {
  const write = makeCellWriter(country, format, timeFormat);
  const piece = totals.workDayData;
  // The rate of the piece goes before the employee's wage. Missing places and billable rates stay
  // undefined and become blanks, while a missing billable cost prints as zero money. `getNotes`
  // quotes its own result, so passing it through the writer would quote it twice.
  return makeRow(headers, write, {
    ...hourCells(totals, write),
    id: write.typed(workDay?.id.slice(0, 8) || NONE),
    date: write.plain(shortDate(day)),
    name: write.typed(employee.name),
    wage: write.money(piece.laborRate || employee.wage),
    billableRate: piece.billableRate ? write.money(piece.billableRate) : undefined,
    job: write.typed(getJobName(job)),
    task: write.typed(getTaskName(task, format)),
    statPay: write.money((totals.statOffCost ?? 0) + (totals.statWorkedCost ?? 0)),
    totalPay: write.money(totals.cost),
    billableCost: write.money(totals.billableCost),
    notes: getNotes(workDay?.notes),
    startLocation: workDay?.startLocation ? write.typed(workDay.startLocation) : undefined,
    endLocation: workDay?.endLocation ? write.typed(workDay.endLocation) : undefined,
    startTime: write.plain(clockTime(piece.startTime)),
    lunchTime: write.typed(piece.lunchTime ? `${piece.lunchTime} min` : NONE),
    endTime: write.plain(clockTime(piece.endTime)),
  });
}

/** One employee's time on a task. */
export function getTaskTotalsValues(
  totals: TotalsData,
  employee: Maybe<Employee>,
  task: WorkDayTask,
  country: Country,
  headers: readonly ExportHeader<TaskEntryValues>[],
  format: ExportFormats,
  timeFormat: ExportTimeFormat,
): string[] {
  const write = makeCellWriter(country, format, timeFormat);
  return makeRow(headers, write, {
    task: write.typed(task.title),
    employee: employee ? write.typed(employee.name) : undefined,
    hours: write.hours(totals.duration),
    laborCost: write.money(totals.cost),
    billableCost: write.money(totals.billableCost),
  });
}

/**
 * Unpaid leave has no label, and `getRatesBreakdownValues` skips a category without one.
 */
const CATEGORY_LABELS: Record<Exclude<BreakdownCategory, 'timeOffUnpaid'>, string> = {
  regular: 'Regular',
  overtime: 'Overtime',
  statOff: 'Stat',
  statWorked: 'Stat Worked',
  timeOffPaid: 'Paid Time Off',
};

/** One row per kind of time and rate, in the columns of `buildRateBreakdownHeaders`. */
export function getRatesBreakdownValues(
  breakdown: TotalsBreakdown,
  employee: Maybe<Employee>,
  tasks: Readonly<Record<string, WorkDayTask>>,
  country: Country,
  format: ExportFormats,
  timeFormat: ExportTimeFormat,
): string[][] {
  const write = makeCellWriter(country, format, timeFormat);
  return Object.entries(breakdown).flatMap(([category, entries]) => {
    if (!isLabelled(category)) return [];
    // The rate is the key of the entry. JavaScript lists whole-number keys first in rising order,
    // then others such as '20.15' in order of insertion.
    return Object.entries(entries).map(([rate, entry]) => [
      write.typed(employee?.name ?? ''),
      write.plain(CATEGORY_LABELS[category]),
      write.typed(tasks[entry.taskId ?? '']?.title ?? NONE),
      write.money(rate),
      write.hours(entry.duration),
      write.money(entry.cost),
    ]);
  });
}

/**
 * How one employee's worked time is spread over jobs and tasks, the largest share first, in the columns of
 * `buildWorkDistributionHeaders`. On paper only the first row bears the name.
 */
export function getWorkDistributionValues(
  allocation: Readonly<Record<string, Record<string, TotalsData>>>,
  employee: Employee,
  jobs: Readonly<Record<string, Job>>,
  tasks: Readonly<Record<string, WorkDayTask>>,
  format: ExportFormats,
  timeFormat: ExportTimeFormat,
): string[][] {
  // No country is needed, as these rows hold no money.
  const write = makeCellWriter(undefined, format, timeFormat);
  // Flattens jobs and their tasks into one list. Dropping zero durations also rules out a division
  // by zero below: any share left makes `worked` greater than zero.
  const shares = Object.entries(allocation)
    .flatMap(([jobId, byTask]) =>
      Object.entries(byTask).map(([taskId, { duration = 0 }]) => ({ jobId, taskId, duration })),
    )
    .filter(({ duration }) => duration > 0)
    .sort((a, b) => b.duration - a.duration);
  const worked = shares.reduce((sum, { duration }) => sum + duration, 0);
  // Each share is rounded by itself: 3 hours and 1 hour give 75% and 25%, but three equal parts
  // give 33% each and add up to 99%.
  return shares.map(({ jobId, taskId, duration }, index) => [
    index > 0 && format === ExportFormats.PDF ? '' : write.typed(employee.name),
    write.typed(getJobName(jobs[jobId])),
    write.typed(tasks[taskId]?.title ?? NONE),
    write.hours(duration),
    write.plain(`${Math.round((duration / worked) * 100)}%`),
  ]);
}

/** One employee's leave under a policy. */
export function getTimeOffTotalsValues(
  totals: TotalsData,
  employee: Maybe<Employee>,
  policy: Pick<TimeOffPolicy, 'name'>,
  country: Country,
  headers: readonly ExportHeader<TimeOffTotalsValues>[],
  format: ExportFormats,
  timeFormat: ExportTimeFormat,
): string[] {
  const write = makeCellWriter(country, format, timeFormat);
  return makeRow(headers, write, {
    policy: write.typed(policy.name),
    employee: employee ? write.typed(employee.name) : undefined,
    timeOffPaidDuration: write.hours(totals.timeOffPaidDuration),
    timeOffUnpaidDuration: write.hours(totals.timeOffUnpaidDuration),
    timeOffPay: write.money(totals.timeOffCost),
  });
}

/** One employee's pay for a holiday. */
export function getHolidayTotalsValues(
  totals: TotalsData,
  day: string,
  employee: Maybe<Employee>,
  holiday: Holiday,
  country: Country,
  headers: readonly ExportHeader<HolidayTotalsValues>[],
  format: ExportFormats,
): string[] {
  // The time format has no effect here, because no cell holds hours.
  const write = makeCellWriter(country, format, 'hours');
  return makeRow(headers, write, {
    date: write.plain(shortDate(day)),
    holiday: write.typed(holiday.title || 'Holiday'),
    employee: employee ? write.typed(employee.name) : undefined,
    pay: write.money(totals.cost),
  });
}

function makeRow<Key extends string>(
  headers: readonly ExportHeader<Key>[],
  write: CellWriter,
  cells: { [key in Key]?: string },
): string[] {
  // `||` also replaces an empty string, such as an empty name on paper. In CSV an empty text is
  // already `""`, two quote characters, and stays as it is.
  return headers.map(({ value }) => cells[value] || write.plain(' '));
}

/**
 * Shared by the employee rows and their footer, so that the sums sit under figures taken from the
 * same fields.
 */
function employeeTotalsCells(totals: TotalsData, write: CellWriter) {
  // A missing sum counts as 0, since adding undefined would make the whole cell NaN.
  return {
    ...hourCells(totals, write),
    timeOffHours: write.hours(totals.timeOffPaidDuration),
    statPay: write.money((totals.statOffCost ?? 0) + (totals.statWorkedCost ?? 0)),
    timeOffPay: write.money(totals.timeOffCost),
    totalPay: write.money(totals.cost),
  };
}

/**
 * Used by employee, job and day rows alike, so a change here shows in three sections.
 */
function hourCells(totals: TotalsData, write: CellWriter) {
  return {
    regularHours: write.hours(totals.regularDuration),
    overtimeHours: write.hours(totals.overtimeDuration),
    statHours: write.hours(totals.statWorkedDuration),
    totalHours: write.hours(totals.duration),
  };
}

function isLabelled(category: string): category is keyof typeof CATEGORY_LABELS {
  return Object.hasOwn(CATEGORY_LABELS, category);
}

/**
 * `L` is the short date of the active dayjs locale: 2024-03-05 prints as 03/05/2024 in US English.
 */
function shortDate(day: string): string {
  return dayjs(day).format('L');
}

/**
 * For example, 2024-03-05T09:05:00-05:00 gives `9:05 am`, the hour as written, and null gives the
 * `--` placeholder.
 */
function clockTime(text: string | null): string {
  const time = parseTime(text);
  return time ? wallClock(time).format('h:mm a') : NONE;
}
