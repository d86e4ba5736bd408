import { employeeFromCompany, sortEmployees } from '@/domain/company/people';
import { extrapolateStartOfWeek } from '@/domain/dates/dateRanges';
import { addDays, dayjs, daysBetween } from '@/domain/dates/dates';
import { getJobName } from '@/domain/exports/cells';
import { buildReportSections, type ReportRecords, type ReportSection } from '@/domain/exports/sections';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';
import type { CustomExportSettings } from '@/domain/records/exportSettings';
import type { Job } from '@/domain/records/job';
import type { Employee, Role } from '@/domain/records/people';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import type { TotalsData } from '@/domain/records/totals';
import type { WorkDay } from '@/domain/records/workDay';
import { makeDefaultTotalsData, mergePartialTotals } from '@/domain/totals/merge';
import { removeDuplicates } from '@/domain/utils/collections';
import type { People } from '../companies/people';
import { readRecord } from '../companies/records';
import { readWorkDays, readWorkDaysOf } from '../days/workDayMarks';
import { collection } from '../shared/firebase';
import { readPayRecords } from '../totals/calculate';
import { calculateReadable, logUnreadable } from '../totals/readable';
import { pace } from './pace';
import { type ReportRequest, tooLarge } from './reportRequest';

/** A timesheet report, ready to be written in its format. */
export interface Report {
  company: Company;
  /** The range, the day of creation and who and what is counted, as they are printed. */
  period: string;
  created: string;
  filters: string[];
  /** The names of the person, the job and the role, where it is about a single one. */
  subjects: string[];
  totals: TotalsData;
  settings: CustomExportSettings;
  sections: ReportSection[];
}

const MOST_WORK_DAYS = 20_000;
/** Others wait while a large answer is read. */
const DAYS_AT_ONCE = 3;
/** Work days: short reports are read without a pause. */
const READ_AT_ONCE = 500;

const EVERYTHING = {
  showJobTotals: true,
  showTimeOffTotals: true,
  showHolidayTotals: true,
  showWorkDayTotals: true,
  showWorkAllocation: true,
};

export async function loadReport(request: ReportRequest, { company, employees }: People): Promise<Report> {
  const { pin, range, jobIds, settings } = request;
  // Whoever is named is meant, also while the planner shows another role.
  const roleId = request.employeeIds.length > 0 ? null : request.roleId;
  const everybody = [employeeFromCompany(company), ...Object.values(employees)];
  const people = choosePeople({ ...request, roleId }, everybody);
  const isByJob = jobIds.length > 0;
  const [byPerson, payRecords, jobs, policies, role] = await Promise.all([
    readWorkDaysByPerson(request, people),
    readPayRecords(pin, range, isByJob),
    readRecord<Record<string, Job>>(`Jobs/${pin}`),
    collection<TimeOffPolicy>(`TimeOff/${pin}/Policies`).get(),
    roleId ? readRecord<Role>(`Roles/${pin}/${roleId}`) : null,
  ]);

  // Nobody's hours bear on another's pay, so people can be counted one by one, with pauses in between.
  const totals = makeDefaultTotalsData();
  const unreadable = new Set<string>();
  let running = 0;
  for (const [id, workDays] of byPerson) {
    const data = workDays.filter(({ queryDate }) => queryDate >= range.start);
    const startOfWeekData = workDays.filter(({ queryDate }) => queryDate < range.start);
    const input = { ...payRecords, ...EVERYTHING, company, employees, data, startOfWeekData, employeeIds: [id] };
    const own = await calculateReadable(input, pace);
    mergePartialTotals(totals, own);
    for (const record of own.unreadable ?? []) unreadable.add(record);
    running += data.filter(({ startDate }) => startDate).length;
    await pace();
  }
  logUnreadable(pin, [...unreadable]);

  const records: ReportRecords = {
    company,
    totals,
    people,
    workDays: new Map([...byPerson.values()].flat().map((workDay) => [workDay.id, workDay])),
    jobs: jobs ?? {},
    tasks: payRecords.workDayTasksCache,
    policies: Object.fromEntries(policies.docs.map((policy) => [policy.id, policy.data()])),
    holidays: payRecords.holidayCache,
  };
  const names = request.employeeIds.length > 0 ? people.map(({ name }) => name) : undefined;
  const jobNames = isByJob ? jobIds.map((id) => getJobName(records.jobs[id])) : undefined;
  return {
    company,
    period: describeRange(range),
    created: dayjs(request.today).format('ll'),
    filters: [
      describeChoice(names, 'employees'),
      describeChoice(jobNames, 'jobs'),
      roleId ? (role?.title ?? 'One role') : 'All roles',
      ...(unreadable.size > 0 ? [`${unreadable.size} unreadable, left out`] : []),
      ...(running > 0 ? [`${running} ${running === 1 ? 'clock' : 'clocks'} running`] : []),
    ],
    subjects: removeDuplicates([...nameOfOne(names), ...nameOfOne(jobNames), role?.title]),
    totals,
    settings,
    sections: buildReportSections(records, settings, request.format),
  };
}

function choosePeople({ employeeIds, roleId }: ReportRequest, everybody: readonly Employee[]): Employee[] {
  const ids = new Set(employeeIds);
  const chosen = everybody.filter(
    ({ id, roleId: own }) => (ids.size === 0 || ids.has(id)) && (!roleId || own === roleId),
  );
  return sortEmployees(chosen);
}

/** With the days before the range that count toward the overtime of its first week. */
async function readWorkDaysByPerson(
  request: ReportRequest,
  people: readonly Employee[],
): Promise<Map<string, WorkDay[]>> {
  const { pin, range, jobIds } = request;
  const byPerson = new Map(people.map(({ id }): [string, WorkDay[]] => [id, []]));
  const jobs = new Set(jobIds);
  const only = people.length === 1 ? people[0] : undefined;
  const step = only ? 10 * DAYS_AT_ONCE : DAYS_AT_ONCE;
  let [count, read] = [0, 0];
  const first = extrapolateStartOfWeek(range).start;
  for (let passed = 0; passed <= daysBetween(first, range.end); passed += step) {
    const start = addDays(first, passed);
    const length = Math.min(step - 1, daysBetween(start, range.end));
    const days = { start, end: addDays(start, length) };
    const found = await (only ? readWorkDaysOf(`WorkDays/${pin}/${only.id}`, pin, days) : readWorkDays(pin, days));
    for (const workDay of found) {
      const own = byPerson.get(workDay.employeeID);
      if (!own || (jobs.size > 0 && !jobs.has(workDay.jobId ?? ''))) continue;
      own.push(workDay);
      if (workDay.queryDate >= range.start) count++;
    }
    if (count > MOST_WORK_DAYS) throw tooLarge();
    read += found.length;
    if (read < READ_AT_ONCE) continue;
    read = 0;
    await pace();
  }
  return byPerson;
}

function describeRange({ start, end }: DateRange): string {
  const last = dayjs(end).format('ll');
  if (start === end) return last;
  return `${dayjs(start).format(start.slice(0, 4) === end.slice(0, 4) ? 'MMM D' : 'll')} – ${last}`;
}

const nameOfOne = (names: readonly string[] = []) => (names.length === 1 ? names : []);

const MOST_NAMES = 2;

function describeChoice(names: readonly string[] | undefined, kind: string): string {
  if (!names) return `All ${kind}`;
  return names.length === 0 || names.length > MOST_NAMES ? `${names.length} ${kind}` : names.join(', ');
}
