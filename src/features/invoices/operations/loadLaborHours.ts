import { PayPeriods } from '@/domain/constants';
import { extrapolateStartOfWeek } from '@/domain/dates/dateRanges';
import { MINUTE_MS } from '@/domain/dates/dates';
import { roundMoney } from '@/domain/pay/money';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';
import type { InvoiceLineItem } from '@/domain/records/invoice';
import type { TotalsData, TotalsSums } from '@/domain/records/totals';
import { calculateWorkDayTotals } from '@/domain/totals/calculateWorkDayTotals';
import { getActiveWorkDayTimers } from '@/domain/workDays/activeTimers';
import { formatHours, formatTextPayPeriod } from '@/domain/utils/format';
import { generateUid } from '@/domain/utils/ids';
import { fetchHolidays } from '@/features/scheduling';
import { fetchTimeOffRequests } from '@/features/time-off';
import { fetchWorkDaysFiltered } from '@/features/workdays';
import { t } from '@/i18n';
import { requireConnection } from '@/services/server/saveOnline';
import type { AppThunk } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import {
  getActiveUser,
  getCompany,
  getEmployees,
  getWorkDayTasksCache,
  hasWagesAccess,
  isAdmin,
} from '@/store/selectors';

/** An empty list does not narrow. */
export interface LaborChoice {
  range: DateRange;
  employees: readonly string[];
  jobs: readonly string[];
  taxable: boolean;
}

export interface LaborHours {
  lines: InvoiceLineItem[];
  /** What the lines leave out, in words. */
  gaps: string[];
}

const GENERAL_LABOR = 'General labor';

/**
 * A line for the work outside of tasks, then one for each task, without those that hold neither time nor money. An admin
 * without the right to wages gets no amounts.
 */
export function loadLaborHours(choice: LaborChoice): AppThunk<Promise<LaborHours>> {
  return async (_, getState) => {
    const state = getState();
    const { totals, isRunning } = await readTotals(state, choice);
    // Members load their own hours, and know their wage.
    const seesWages = hasWagesAccess(state) || !isAdmin(state);
    // Rounded here, so that the printed lines add up to the printed subtotal.
    const toAmount = (cost = 0) => roundMoney(cost, getCompany(state).currencyCode);
    const line = (description: string, { duration, cost }: TotalsSums): InvoiceLineItem => ({
      id: generateUid(),
      description,
      quantity: formatHours(duration, t),
      subtotal: seesWages ? String(toAmount(cost)) : '',
      taxable: choice.taxable,
      date: formatTextPayPeriod(choice.range, true),
    });
    const isFilled = ({ duration = 0, cost }: TotalsSums) => duration >= MINUTE_MS || toAmount(cost) !== 0;
    const tasks = Object.entries(totals.taskTotals ?? {});
    const outsideTasks = (figure: 'duration' | 'cost') =>
      tasks.reduce((rest, [, task]) => rest - (task[figure] ?? 0), totals[figure] ?? 0);
    const general = { duration: outsideTasks('duration'), cost: outsideTasks('cost') };
    const filledTasks = tasks.filter(([, task]) => isFilled(task));
    // Holiday pay has no time, and its amount may be hidden. Without any hours, one line tells so.
    const hasHiddenPay = !seesWages && totals.breakdowns?.statOff !== undefined;
    const hasGeneral = isFilled(general) || hasHiddenPay || filledTasks.length === 0;
    return {
      lines: [
        ...(hasGeneral ? [line(GENERAL_LABOR, general)] : []),
        ...filledTasks.map(([id, task]) => line(getWorkDayTasksCache(state).get(id)?.title ?? GENERAL_LABOR, task)),
      ],
      gaps: [
        ...(seesWages && totals.wageNotSet ? [t('common:wages_not_set')] : []),
        ...(isRunning ? [t('invoices:clocks_running')] : []),
      ],
    };
  };
}

async function readTotals(
  state: RootState,
  { range, employees, jobs }: LaborChoice,
): Promise<{ totals: TotalsData; isRunning: boolean }> {
  const company = getCompany(state);
  const onlyMember = isAdmin(state) ? undefined : (getActiveUser(state).id ?? '');
  const employeeIds = onlyMember === undefined ? employees : [onlyMember];
  // Holiday pay and leave belong to no job.
  const excludeStatPay = jobs.length > 0;
  const readWorkDays = async ({ start, end }: DateRange) =>
    Object.values(await fetchWorkDaysFiltered(company.pin, start, end, employeeIds, jobs));
  const weekStart = extrapolateStartOfWeek(range);

  await requireConnection();
  const [data, holidayCache, timeOffCache, startOfWeekData] = await Promise.all([
    readWorkDays(range),
    fetchHolidays(company.pin, range),
    excludeStatPay ? null : fetchTimeOffRequests(company.pin, range, onlyMember),
    countsStartOfWeek(company) && weekStart.start !== range.start ? readWorkDays(weekStart) : null,
  ]);
  const totals = calculateWorkDayTotals({
    data,
    startOfWeekData,
    company,
    employees: getEmployees(state),
    dateRange: range,
    holidayCache,
    timeOffCache,
    workDayTasksCache: getWorkDayTasksCache(state),
    employeeIds: employeeIds.length > 0 ? employeeIds : null,
    excludeStatPay,
  });
  return { totals, isRunning: getActiveWorkDayTimers(data).length > 0 };
}

const countsStartOfWeek = ({ overtimeSettings, payPeriod }: Company) =>
  overtimeSettings?.enabled &&
  overtimeSettings.type === 'weekly' &&
  payPeriod !== PayPeriods.WEEKLY &&
  payPeriod !== PayPeriods.BI_WEEKLY;
