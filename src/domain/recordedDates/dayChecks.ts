import { MINUTE_MS, parseTime, toDay } from '../dates/dates';
import { type EmployeesById, idsContainRoleId } from '../company/people';
import type { Company } from '../records/company';
import type { Holiday } from '../records/holiday';
import type { RecordedDate } from '../records/recordedDate';
import type { WorkDay } from '../records/workDay';
import type { Maybe } from '../utils/types';

// --- What a day's record holds

export function recordHasJobId(record: Maybe<RecordedDate>, jobId: string): boolean {
  return has(record?.job, jobId) || has(record?.schedule?.job, jobId);
}

export function recordHasUserId(record: Maybe<RecordedDate>, userId: string): boolean {
  return has(record?.user, userId) || has(record?.schedule?.user, userId) || has(record?.timeOff, userId);
}

/** Whether a user is off on the day, or anybody when no user is given. */
export function recordHasTimeOff(record: Maybe<RecordedDate>, userId?: Maybe<string>): boolean {
  const timeOff = record?.timeOff ?? {};
  const lists = userId ? [timeOff[userId]] : Object.values(timeOff);
  return lists.some((list) => Boolean(list?.length));
}

export function recordHasRoleId(
  record: Maybe<RecordedDate>,
  company: Maybe<Company>,
  employees: Maybe<EmployeesById>,
  roleId: Maybe<string>,
): boolean {
  const userIds = Object.keys({ ...record?.user, ...record?.schedule?.user, ...record?.timeOff });
  return idsContainRoleId(company, employees, userIds, roleId);
}

// --- Pay marks

/** Whether all work and statutory pay of a day is marked paid, for one employee or for everybody. */
export function isDayPaid(workDays: readonly WorkDay[], holiday?: Maybe<Holiday>, employeeId?: Maybe<string>): boolean {
  const verdicts = [...workDays.map(({ paid }) => Boolean(paid)), ...holidayVerdicts(holiday, employeeId)];
  return verdicts.length > 0 && verdicts.every(Boolean);
}

export function markWorkDaysPaid(workDays: readonly Maybe<WorkDay>[]): Record<string, WorkDay> {
  const paid = toDay();
  return byId(workDays, (workDay) => ({ ...workDay, paid }));
}

export function markWorkDaysUnpaid(workDays: readonly Maybe<WorkDay>[]): Record<string, WorkDay> {
  return byId(workDays, (workDay) => {
    const unpaid = { ...workDay };
    delete unpaid.paid;
    return unpaid;
  });
}

/** The worked time of a running work day at the moment its break began. */
export function calculateDurationOnLunch(workDay: WorkDay): number {
  const now = Date.now();
  const end = parseTime(workDay.lunchStartDate)?.ms ?? now;
  const start = parseTime(workDay.startDate ?? workDay.startTime)?.ms ?? now;
  return end - start + (workDay.duration || 0) - (Number(workDay.lunchTime) || 0) * MINUTE_MS;
}

function holidayVerdicts(holiday: Maybe<Holiday>, employeeId: Maybe<string>): boolean[] {
  if (!holiday?.statPay?.length) return [];
  if (!employeeId) return holiday.paid ? [Object.values(holiday.paid).every(Boolean)] : [];
  const isListed = holiday.statPay.some((entry) => entry.employeeId === employeeId);
  return isListed ? [Boolean(holiday.paid?.[employeeId])] : [];
}

function has(map: Maybe<object>, key: string): boolean {
  return Boolean(map) && Object.hasOwn(map ?? {}, key);
}

function byId(workDays: readonly Maybe<WorkDay>[], change: (workDay: WorkDay) => WorkDay): Record<string, WorkDay> {
  return Object.fromEntries(workDays.flatMap((workDay) => (workDay ? [[workDay.id, change(workDay)]] : [])));
}
