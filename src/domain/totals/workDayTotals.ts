import { getPaidBreakDuration, type WorkDaySegment } from '../breakShares';
import { parseTime, toTimeText } from '../dates';
import { plainLaborRate } from '../laborRates';
import type { OvertimePeriods } from '../overtime';
import { type EmployeesById, getCost, getEmployeeOrOwnerProfile } from '../people';
import type { Company } from '../records/company';
import type { Holiday } from '../records/holiday';
import type { LaborRate } from '../records/laborRate';
import type { WorkDayTask } from '../records/task';
import type { TotalsData, WorkDayPiece } from '../records/totals';
import type { WorkDay } from '../records/workDay';
import { type Cache, getValueFromCache } from './caches';
import { cutWorkDay } from './cutWorkDay';
import { mergeMarks, pieceTotals } from './merge';
import { getStatRate, ratePiece } from './ratedTime';
import {
  collectWorkShare,
  fileWorkShares,
  findShareGroup,
  findWholes,
  sumWorkShares,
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

/** What one work day contributes. One of an unknown person, or of another role, contributes nothing. */
export function getTotalsFromWorkDay({ workDay, ...options }: WorkDayTotalsOptions & { workDay: WorkDay }): TotalsData {
  return getTotalsFromWorkDays([workDay], options);
}

/** Adds work days to totals. They count in the given order: the earlier ones fill the regular hours first. */
export function getTotalsFromWorkDays(
  workDays: readonly WorkDay[],
  options: WorkDayTotalsOptions,
  totals: TotalsData = {},
): TotalsData {
  const shares: WorkShares = { all: [], groups: new Map(), pieces: 0 };
  for (const workDay of workDays) {
    const employee = getEmployeeOrOwnerProfile(workDay.employeeID, options.employees, options.company);
    if (!employee || (options.roleId && employee.roleId !== options.roleId)) continue;
    const baseRate = plainLaborRate(employee.wage || '0');
    const marks = { isPaid: Boolean(workDay.paid), wageNotSet: Number(baseRate.baseRate) === 0 };
    for (const whole of findWholes(totals, employee.id, options.showJobTotals && workDay.jobId)) {
      mergeMarks(whole, marks);
      (whole.workDays ??= []).push(workDay.id);
    }
    countPieces(workDay, baseRate, options, shares, totals);
  }
  fileWorkShares(shares, totals, options);
  return totals;
}

/** Earlier pieces of a work day draw on its paid break and on the regular hours first. */
function countPieces(
  workDay: WorkDay,
  baseRate: LaborRate,
  options: WorkDayTotalsOptions,
  shares: WorkShares,
  totals: TotalsData,
): void {
  const { company, holidayCache, workDayTasksCache, showWorkDayTotals } = options;
  const { id, employeeID: employeeId, queryDate, jobId, paid } = workDay;
  const holiday = getValueFromCache(holidayCache, queryDate);
  const holidayWorked = holiday?.statPay?.some((entry) => entry.employeeId === employeeId) ? holiday : undefined;
  const group = findShareGroup(shares, workDay);
  let paidBreakBefore = 0;
  for (const piece of cutWorkDay(workDay, baseRate, company, workDayTasksCache)) {
    const { billableRate, taskId = null, laborRate = baseRate } = piece;
    const paidBreak = getPaidBreakDuration(piece, company.paidBreaks, paidBreakBefore);
    paidBreakBefore += paidBreak;
    const counted = ratePiece(piece, laborRate, paidBreak, holidayWorked, options).map((time, index) => ({
      category: time.category,
      laborRate: time.laborRate,
      duration: time.duration,
      cost: time.cost,
      employeeId,
      jobId: jobId || null,
      taskId,
      isPaid: Boolean(paid),
      paidBreakDuration: index === 0 ? paidBreak : 0,
      billableDuration: billableRate ? time.duration : 0,
      billableCost: billableRate ? getCost(time.duration, billableRate) : 0,
      order: 0,
    }));
    if (showWorkDayTotals) {
      const rate = holidayWorked ? getStatRate(company, holidayWorked, laborRate) : laborRate;
      const listed = { ...sumWorkShares(counted), workDayData: describePiece(piece, rate) };
      pieceTotals(totals, queryDate, id).push(listed);
    }
    for (const share of counted) collectWorkShare(shares, group, share);
  }
}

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
