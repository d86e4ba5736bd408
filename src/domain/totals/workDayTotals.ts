/*
 * Turns work days into totals in two stages. Each day is cut by tasks, each cut is split again by
 * shift premiums, and the resulting pieces are rated into timed parts that gather in shares kept
 * for the whole run. Day ids, marks and the pieces listed per day reach the totals while a day is
 * counted, but the main sums and breakdowns are filed only after the last one. A caller must
 * therefore run the generator to its end.
 */
import { getPaidBreakDuration, type WorkDaySegment } from '../pay/breakShares';
import { parseTime, toTimeText } from '../dates/dates';
import { plainLaborRate } from '../pay/laborRates';
import type { OvertimePeriods } from '../pay/overtime';
import { type EmployeesById, getCost, getEmployeeOrOwnerProfile } from '../company/people';
import { applyShiftPremiums } from '../pay/premiums';
import type { Company } from '../records/company';
import type { Holiday } from '../records/holiday';
import type { LaborRate } from '../records/laborRate';
import type { WorkDayTask } from '../records/task';
import type { TotalsData, WorkDayPiece } from '../records/totals';
import type { WorkDay } from '../records/workDay';
import { findBreakBeforeMidnight } from '../workDays/splitOvernightShift';
import { type Cache, getValueFromCache } from './caches';
import { cutByTasks } from './cutByTasks';
import { mergeMarks, pieceTotals } from './merge';
import { getStatRate, ratePiece } from './ratedTime';
import {
  collectWorkShare,
  fileWorkShares,
  findShareGroup,
  findWholes,
  sumWorkShares,
  type WorkShare,
  type WorkShares,
} from './workShares';

export interface WorkDayTotalsOptions {
  company: Company;
  employees: EmployeesById;
  holidayCache?: Cache<Holiday> | null;
  workDayTasksCache?: Cache<WorkDayTask> | null;
  overtimePeriods: OvertimePeriods;
  /** Counts only people of this role. */
  roleId?: string | null;
  showJobTotals?: boolean;
  showWorkDayTotals?: boolean;
  showWorkAllocation?: boolean;
}

/**
 * Adds work days to totals, each in a step. They count in the given order: the earlier ones fill the regular hours first.
 * One of an unknown person, or of another role, adds nothing.
 */
export function* addWorkDays(
  workDays: readonly WorkDay[],
  options: WorkDayTotalsOptions,
  totals: TotalsData,
): Generator<void, void> {
  const shares: WorkShares = { all: [], groups: new Map(), pieces: 0 };
  for (const workDay of workDays) {
    countWorkDay(workDay, options, totals, shares);
    yield;
  }
  fileWorkShares(shares, totals, options);
}

function countWorkDay(workDay: WorkDay, options: WorkDayTotalsOptions, totals: TotalsData, shares: WorkShares): void {
  const { employeeID, queryDate, jobId } = workDay;
  const employee = getEmployeeOrOwnerProfile(employeeID, options.employees, options.company);
  // Leaves before findWholes, which creates the nested totals it looks up, so a skipped day leaves
  // no empty person or job behind.
  if (!employee || (options.roleId && employee.roleId !== options.roleId)) return;

  const baseRate = plainLaborRate(employee.wage || '0');
  const marks = { isPaid: Boolean(workDay.paid), wageNotSet: Number(baseRate.baseRate) === 0 };
  // Done here once per day, not per piece, so a day cut into five pieces still puts its id once in
  // each list.
  for (const whole of findWholes(totals, employeeID, options.showJobTotals && jobId)) {
    mergeMarks(whole, marks);
    (whole.workDays ??= []).push(workDay.id);
  }
  const holiday = getValueFromCache(options.holidayCache, queryDate);
  const isListed = holiday?.statPay?.some(({ employeeId }) => employeeId === employeeID);
  const count: WorkDayCount = {
    options,
    workDay,
    holiday: isListed ? holiday : undefined,
    paidBreak: findBreakBeforeMidnight(workDay),
    totals,
    shares,
    group: findShareGroup(shares, workDay),
  };
  // A rate on the segment itself wins over the employee's wage.
  for (const segment of cutByTasks(workDay, baseRate, options.workDayTasksCache)) {
    updateValuesWithPremiums(count, segment, segment.laborRate ?? baseRate);
  }
}

/** One work day while it is counted. */
interface WorkDayCount {
  options: WorkDayTotalsOptions;
  workDay: WorkDay;
  /** The holiday worked on, when it lists the employee. */
  holiday: Holiday | undefined;
  /** What earlier pieces of the shift have taken of the paid break, in ms: they come first, as for the regular hours. */
  paidBreak: number;
  totals: TotalsData;
  shares: WorkShares;
  group: WorkShare[];
}

/**
 * Premium pieces replace the segment they came from. With none, the segment is counted whole, or
 * its time would be lost.
 */
function updateValuesWithPremiums(count: WorkDayCount, segment: WorkDaySegment, laborRate: LaborRate): void {
  const pieces = applyShiftPremiums(count.options.company, laborRate, segment, count.workDay);
  if (pieces.length === 0) updateValues(count, segment, laborRate);
  for (const piece of pieces) updateValues(count, piece, piece.laborRate ?? laborRate);
}

function updateValues(count: WorkDayCount, piece: WorkDaySegment, laborRate: LaborRate): void {
  const { options, workDay, holiday, totals, shares, group } = count;
  const { billableRate, taskId = null } = piece;
  // Reads the running total before adding to it: with 600000 ms already taken and 300000 taken
  // here, the next piece is given 900000.
  const paidBreak = getPaidBreakDuration(piece, options.company.paidBreaks, count.paidBreak);
  count.paidBreak += paidBreak;
  // One piece can yield several parts. Only the first carries the paid break, so that a break of
  // 600000 ms over three parts sums to 600000 and not 1800000. The order is a filler until
  // collectWorkShare numbers the part.
  const counted = ratePiece(piece, laborRate, paidBreak, holiday, options).map((time, index) => ({
    category: time.category,
    laborRate: time.laborRate,
    duration: time.duration,
    cost: time.cost,
    employeeId: workDay.employeeID,
    jobId: workDay.jobId || null,
    taskId,
    isPaid: Boolean(workDay.paid),
    paidBreakDuration: index === 0 ? paidBreak : 0,
    billableDuration: billableRate ? time.duration : 0,
    billableCost: billableRate ? getCost(time.duration, billableRate) : 0,
    order: 0,
  }));
  if (options.showWorkDayTotals) {
    // The holiday rate is only for the listed description; the sums keep the rates that ratePiece
    // gave.
    const rate = holiday ? getStatRate(options.company, holiday, laborRate) : laborRate;
    const listed = { ...sumWorkShares(counted), workDayData: describePiece(piece, rate) };
    pieceTotals(totals, workDay.queryDate, workDay.id).push(listed);
  }
  // Must follow the summing above, because a share may be the very object in counted and grows as
  // later parts join it. Parts of 1 h and 2 h at one rate would otherwise be listed as 3 h + 2 h.
  for (const share of counted) collectWorkShare(shares, group, share);
}

/**
 * Absent optional values become null, while a start or end that parses to nothing is passed on as
 * it is.
 */
function describePiece(piece: WorkDaySegment, laborRate: LaborRate): WorkDayPiece {
  const { taskId = null, billableRate = null, lunchTime = null, breaks = null } = piece;
  const [startTime, endTime] = [parseTime(piece.startTime), parseTime(piece.endTime)];
  return {
    taskId,
    billableRate,
    laborRate: laborRate.modifiedRate,
    startTime: startTime && toTimeText(startTime),
    endTime: endTime && toTimeText(endTime),
    lunchTime,
    breaks,
  };
}
