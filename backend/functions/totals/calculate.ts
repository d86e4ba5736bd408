import { extrapolateStartOfWeek } from '@/domain/dates/dateRanges';
import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import type { WorkDayTask } from '@/domain/records/task';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { TotalsData } from '@/domain/records/totals';
import type { WorkDay } from '@/domain/records/workDay';
import { loadPeople, withoutWages } from '../companies/people';
import { readLeave } from '../days/leaveMarks';
import { readWorkDaysOf } from '../days/workDayMarks';
import { collection } from '../shared/firebase';
import { nextTurn } from '../shared/turns';
import { readHeldWorkDays } from './heldDays';
import { calculateReadable, logUnreadable } from './readable';

/** What totals are asked for. The app finds them by exactly these values. */
export interface TotalsRequest {
  companyPin: string;
  start: string;
  end: string;
  role: string | null;
  job: string | null;
  employee: string | null;
}

interface RangeTotals {
  totals: TotalsData;
  /** As if nobody earned anything, for admins who must not see wages. */
  hours: TotalsData;
}

/** Nothing when the company is gone. */
export async function calculateTotals(request: TotalsRequest): Promise<RangeTotals | null> {
  const { companyPin: pin, start, end, role, job, employee } = request;
  const range = { start, end };
  const [people, workDays, payRecords] = await Promise.all([
    loadPeople(pin),
    // Overtime counts by the week, so the days before a range that begins within one are needed, too.
    readScope(request, { start: extrapolateStartOfWeek(range).start, end }),
    readPayRecords(pin, range, Boolean(job)),
  ]);
  if (!people) return null;
  const input = {
    ...people,
    ...payRecords,
    data: workDays.filter(({ queryDate }) => queryDate >= start),
    startOfWeekData: workDays.filter(({ queryDate }) => queryDate < start),
    roleId: role,
    employeeIds: employee ? [employee] : null,
  };
  const totals = await calculateReadable(input, nextTurn);
  logUnreadable(pin, totals.unreadable);
  // To take out the amounts would not do: wages decide the order of the rates, and whether a sum can be worked out.
  return { totals, hours: await calculateReadable({ ...input, ...withoutWages(people) }, nextTurn) };
}

/** What bears on the pay of a range besides its work days. Holidays off and leave belong to no job. */
export async function readPayRecords(pin: string, range: DateRange, isByJob: boolean) {
  const { start, end } = range;
  const [tasks, holidays, leave] = await Promise.all([
    collection<WorkDayTask>(`CompanyWorkDayTasks/${pin}/WorkDayTasks`).get(),
    collection<Holiday>(`CompanyHolidays/${pin}/Holidays`).where('date', '>=', start).where('date', '<=', end).get(),
    isByJob ? [] : readLeave(pin, range),
  ]);
  return {
    workDayTasksCache: Object.fromEntries(tasks.docs.map((task) => [task.id, task.data()])),
    holidayCache: Object.fromEntries(holidays.docs.map((holiday) => [holiday.data().date, holiday.data()])),
    timeOffCache: byDay(leave, range),
    dateRange: range,
    excludeStatPay: isByJob,
  };
}

async function readScope({ companyPin: pin, job, employee }: TotalsRequest, range: DateRange): Promise<WorkDay[]> {
  // Two changes at the same moment may leave a work day in the index of its earlier job.
  if (job) return (await readWorkDaysOf(`WorkDaysJob/${pin}/${job}`, pin, range)).filter(({ jobId }) => jobId === job);
  if (employee) return readWorkDaysOf(`WorkDays/${pin}/${employee}`, pin, range);
  return readHeldWorkDays(pin, range);
}

function byDay(requests: readonly TimeOffRequest[], { start, end }: DateRange): Record<string, TimeOffRequest[]> {
  const days: Record<string, TimeOffRequest[]> = {};
  for (const request of requests) {
    for (const day of new Set(request.days)) if (day >= start && day <= end) (days[day] ??= []).push(request);
  }
  return days;
}
