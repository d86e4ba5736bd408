import { type EmployeesById, idsContainRoleId } from '@/domain/company/people';
import type { Company } from '@/domain/records/company';
import type { Schedule } from '@/domain/records/schedule';
import { applyScheduleChanges, buildScheduleHourMin } from '@/domain/schedules/changes';
import type { Maybe } from '@/domain/utils/types';
import { sameItems } from '../keepIdentity';
import type { RootState } from '../rootReducer';
import { getCompany, getEmployees, getSelectedRoleId } from './getters';
import { createKeyedSelector } from './memo';
import { dateMemoization, emptyArray } from './memoKeys';
import { getDate, getJobId, getUserId, type SelectorProps } from './props';

/** The schedules of a day as they stand on it: a job's, else a user's, else those of the selected role. */
export const getSchedules = createKeyedSelector(
  dateMemoization,
  [
    getDate,
    (state: RootState, props: SelectorProps) => state.scheduling.ids.get(getDate(state, props) ?? ''),
    (state: RootState) => state.scheduling.cache,
    getCompany,
    getEmployees,
    getSelectedRoleId,
    getUserId,
    getJobId,
  ],
  (day = '', ids = emptyArray, ...rest) => reduceScheduleIds(day, ids, ...rest),
  sameItems,
);

/** Earliest first. */
export function reduceScheduleIds(
  day: string,
  ids: readonly string[],
  cache: { get(id: string): Schedule | undefined },
  company: Company,
  employees: EmployeesById,
  roleId?: Maybe<string>,
  userId?: Maybe<string>,
  jobId?: Maybe<string>,
): Schedule[] {
  return ids
    .flatMap((id) => applyScheduleChanges(cache.get(id), day) ?? [])
    .filter((schedule) => {
      if (jobId) return schedule.jobId === jobId;
      return !userId || schedule.employeeIds?.includes(userId);
    })
    .filter(({ employeeIds }) => userId || !roleId || idsContainRoleId(company, employees, employeeIds ?? [], roleId))
    .sort((a, b) => a.startHourMin - b.startHourMin);
}

/** Hours of the day; a block that runs past midnight ends at 24. */
export interface ScheduleBlock {
  start: number;
  end: number;
  schedule: Schedule;
}

export interface ScheduleSummary {
  /** By employee. */
  summary: Record<string, ScheduleBlock[]>;
  /** The hours at which schedules start. */
  timeline: number[];
}

export const getScheduleSummary = createKeyedSelector(
  (state: RootState, props: SelectorProps) => getDate(state, props) ?? '',
  [getSchedules],
  (schedules): ScheduleSummary => {
    const blocks = schedules.map(toBlock);
    const summary: ScheduleSummary['summary'] = {};
    for (const block of blocks) {
      for (const employeeId of block.schedule.employeeIds ?? []) (summary[employeeId] ??= []).push(block);
    }
    return { summary, timeline: [...new Set(blocks.map(({ start }) => Math.floor(start)))] };
  },
);

function toBlock(schedule: Schedule): ScheduleBlock {
  const start = buildScheduleHourMin(schedule.startTime) ?? 0;
  const end = buildScheduleHourMin(schedule.endTime) ?? start + 1;
  return { start, end: end < start ? 24 : end, schedule };
}
