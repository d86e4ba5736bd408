import { dateRangeIteration } from '@/domain/collections';
import { extrapolateStartOfWeek } from '@/domain/dateRanges';
import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import type { WorkDayTask } from '@/domain/records/task';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { TotalsData } from '@/domain/records/totals';
import type { WorkDay } from '@/domain/records/workDay';
import { calculateWorkDayTotals } from '@/domain/totals/calculateWorkDayTotals';
import { loadPeople } from '../companies/people';
import { readWorkDaysOf } from '../days/workDayMarks';
import { requestsOf } from '../days/leaveMarks';
import { collection, database } from '../firebase';

/** What totals are asked for. The app finds them by exactly these values. */
export interface TotalsRequest {
  companyPin: string;
  start: string;
  end: string;
  role: string | null;
  job: string | null;
  employee: string | null;
}

/** Nothing when the company is gone. */
export async function calculateTotals(request: TotalsRequest): Promise<TotalsData | null> {
  const { companyPin: pin, start, end, role, job, employee } = request;
  const range = { start, end };
  const [people, workDays, tasks, holidays, timeOff] = await Promise.all([
    loadPeople(pin),
    // Overtime counts by the week, so the days before a range that begins within one are needed, too.
    readWorkDays(request, { start: extrapolateStartOfWeek(range).start, end }),
    collection<WorkDayTask>(`CompanyWorkDayTasks/${pin}/WorkDayTasks`).get(),
    collection<Holiday>(`CompanyHolidays/${pin}/Holidays`).where('date', '>=', start).where('date', '<=', end).get(),
    job ? {} : readTimeOff(pin, range),
  ]);
  return (
    people &&
    calculateWorkDayTotals({
      ...people,
      data: workDays.filter(({ queryDate }) => queryDate >= start),
      startOfWeekData: workDays.filter(({ queryDate }) => queryDate < start),
      workDayTasksCache: Object.fromEntries(tasks.docs.map((task) => [task.id, task.data()])),
      holidayCache: Object.fromEntries(holidays.docs.map((holiday) => [holiday.data().date, holiday.data()])),
      timeOffCache: timeOff,
      dateRange: range,
      roleId: role,
      employeeIds: employee ? [employee] : null,
      excludeStatPay: Boolean(job),
    })
  );
}

async function readWorkDays({ companyPin: pin, job, employee }: TotalsRequest, range: DateRange): Promise<WorkDay[]> {
  if (job) return readWorkDaysOf(`WorkDaysJob/${pin}/${job}`, pin, range);
  if (employee) return readWorkDaysOf(`WorkDays/${pin}/${employee}`, pin, range);
  const master = database.ref(`WorkDaysMaster/${pin}`).orderByChild('queryDate');
  const workDays: Record<string, WorkDay> | null = (await master.startAt(range.start).endAt(range.end).get()).val();
  return Object.values(workDays ?? {});
}

/** A query takes so many days. */
const MOST_DAYS = 10;

async function readTimeOff(pin: string, range: DateRange): Promise<Record<string, TimeOffRequest[]>> {
  const days: string[] = [];
  dateRangeIteration(range, (day) => days.push(day));
  const queries = [];
  for (let first = 0; first < days.length; first += MOST_DAYS) {
    queries.push(
      requestsOf(pin)
        .where('days', 'array-contains-any', days.slice(first, first + MOST_DAYS))
        .get(),
    );
  }
  const found = (await Promise.all(queries)).flatMap(({ docs }) => docs);
  const requests = new Map(found.map((document) => [document.id, document.data()]));
  return Object.fromEntries(days.map((day) => [day, [...requests.values()].filter((one) => one.days.includes(day))]));
}
