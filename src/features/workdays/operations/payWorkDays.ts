import { daysBetween, toDay } from '@/domain/dates/dates';
import { markWorkDaysPaid, markWorkDaysUnpaid } from '@/domain/recordedDates/dayChecks';
import { formatWorkDays } from '@/domain/recordedDates/workDaysCache';
import type { DateRange } from '@/domain/records/dateRange';
import type { PayMarks } from '@/domain/records/payMark';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { WorkDay } from '@/domain/records/workDay';
import { countsAsTimeOff } from '@/domain/totals/timeOffTotals';
import { extractError } from '@/domain/utils/errors';
import { generateUid } from '@/domain/utils/ids';
import { changedFields, withoutEmpty } from '@/domain/utils/mergeChanges';
import { workDayPaths } from '@/domain/workDays/workDayPaths';
import { fetchTimeOffRequests } from '@/features/time-off';
import { inTurn, type Turn } from '@/services/server/inTurn';
import { requireConnection } from '@/services/server/saveOnline';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import { getCompany, getHolidayCache, getTimeOffRequestCache } from '@/store/selectors/getters';
import { getWorkDays } from './readWorkDays';

/** By day, what the paid sum was worked out from. The store may still know requests that were withdrawn before. */
type ShownLeave = Readonly<Record<string, readonly TimeOffRequest[]>>;

/** Of a work day or a request for leave. */
type PaidDay = Pick<WorkDay, 'id' | 'queryDate'>;

/** What a payment did not mark, though it was in the sum. */
interface LeftOut {
  /** Work days, and those of leave, that have changed since, or are gone. */
  changed: PaidDay[];
  /** Whether there was work that had been marked paid meanwhile. */
  wasPaid: boolean;
}

/**
 * Marks an employee's work days paid or unpaid, with the holidays and the leave of the range, as this device shows them: what
 * has come since was not in the sum that was paid. All marks are one write, which shows at once; the server hands those of
 * holidays and leave on to their own records.
 */
export function payWorkDays(
  workDays: readonly WorkDay[] | null | undefined,
  userId: string,
  dateRange: DateRange,
  pay: boolean,
  shownLeave: ShownLeave = {},
): AppThunk<Promise<LeftOut>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const mark = pay ? markWorkDaysPaid : markWorkDaysUnpaid;
    const listed = mark(workDays ?? []);
    const due = new Set(workDays?.flatMap(({ id, paid }) => (paid ? [] : id)));
    let wasPaid = false;
    const marks = findDayOffMarks(getState(), userId, dateRange, pay);
    const marksPlace = `PayMarks/${pin}/${userId}`;
    dispatch({ type: ActionTypes.PAY_WORK_DAYS_REQUEST, workDays: listed, userId });
    try {
      await requireConnection();
      const markStored = async (turn: Turn) => {
        // Deleted ones must not come back, nor is anybody else's marked.
        const stored = (await getWorkDays(pin, Object.keys(listed))).filter(({ employeeID }) => employeeID === userId);
        if (turn.arrived !== undefined) return stored;
        wasPaid = stored.some(({ id, paid }) => paid && due.has(id));
        // One that showed as paid may be due again.
        const isOwed = (workDay: WorkDay) =>
          due.has(workDay.id) && !workDay.paid && isSamePay(workDay, listed[workDay.id]);
        const marked = mark(pay ? stored.filter(isOwed) : stored);
        const next = stored.map((workDay) => marked[workDay.id] ?? workDay);
        // What is left out is told, too: a try that was refused may have shown it as paid, or as due.
        const workDayMarks = next.map(({ id, paid }) => [id, paid || false]);
        const all = { ...marks, workDays: Object.fromEntries(workDayMarks) };
        // Others hear of them in this order: the marks are laid over whatever follows.
        await turn.write({ ...markPaths(marksPlace, all), ...workDayPaths(pin, { stored, next, timers: {} }) });
        return next;
      };
      const records = Object.keys(listed).map((id) => `WorkDaysMaster/${pin}/${id}`);
      const marked = await inTurn(pin, [userId], generateUid(), markStored, records);
      const held = [...(getState().workDays.employeeCache.get(userId)?.values() ?? [])].flat();
      // What has changed since it was read stays, with its mark.
      const latest = marked.map((workDay) => {
        const current = held.find(({ id }) => id === workDay.id);
        const isNewer = current && (current.updatedAt ?? 0) > (workDay.updatedAt ?? 0);
        return isNewer ? { ...current, paid: workDay.paid } : workDay;
      });
      const days = new Set(latest.map(({ queryDate }) => queryDate));
      // The days' lists are replaced whole.
      const others = held.filter(({ id, queryDate }) => days.has(queryDate) && !(id in listed));
      const cache = formatWorkDays([...others, ...latest]);
      dispatch(forCompany(pin, { type: ActionTypes.PAY_WORK_DAYS_REQUEST_SUCCESS, cache, userId }));
      const paid = new Set(marked.flatMap((workDay) => (workDay.paid ? [workDay.id] : [])));
      if (!pay) return { changed: [], wasPaid: false };
      const withdrawn = await findWithdrawn(pin, userId, dateRange, marks.leave, shownLeave);
      const unpaid = Object.values(listed).filter(({ id }) => !paid.has(id));
      return { changed: [...unpaid, ...withdrawn], wasPaid };
    } catch (error) {
      const failure = { userId, error: extractError(error) };
      dispatch(forCompany(pin, { type: ActionTypes.PAY_WORK_DAYS_REQUEST_FAILURE, ...failure }));
      throw error;
    }
  };
}

/** The days of shown leave that somebody has withdrawn, or denied, before the payment arrived: their marks were dropped. */
async function findWithdrawn(
  pin: string,
  userId: string,
  range: DateRange,
  leave: Required<PayMarks>['leave'],
  shown: ShownLeave,
): Promise<PaidDay[]> {
  const paid = Object.entries(leave).flatMap(([id, marks]) =>
    Object.keys(marks).flatMap((queryDate) =>
      shown[queryDate]?.some((request) => request.id === id) ? { id, queryDate } : [],
    ),
  );
  if (paid.length === 0) return [];
  // The payment is stored, also when nothing more is heard.
  const stored = await fetchTimeOffRequests(pin, range, userId).catch(() => undefined);
  const isStored = ({ id, queryDate }: PaidDay) =>
    stored?.[queryDate]?.some((request) => request.id === id && countsAsTimeOff(request));
  return stored ? paid.filter((day) => !isStored(day)) : [];
}

/** Whether a work day is still what the shown sum was worked out from. More hours, or a clock that runs again, are due. */
function isSamePay(stored: WorkDay, shown: WorkDay | undefined): boolean {
  const changes = changedFields<Partial<WorkDay>>(stored, withoutEmpty({ ...shown }));
  return !PAY_FIELDS.some((field) => field in changes);
}

const PAY_FIELDS = [
  'queryDate',
  'startDate',
  'startTime',
  'endTime',
  'duration',
  'lunchTime',
  'overnightLunchTime',
  'tasks',
] as const;

/** A holiday that lists the person later, or leave that is approved later, is still to be paid. */
function findDayOffMarks(state: RootState, userId: string, { start, end }: DateRange, pay: boolean) {
  const mark = pay && toDay();
  // What is no day lies in no range: one such mark would have the whole payment refused.
  const isInRange = (day: string) => daysBetween(start, day) >= 0 && daysBetween(day, end) >= 0;
  const marks: Required<Omit<PayMarks, 'workDays'>> = { holidays: {}, leave: {} };
  for (const { date, statPay = [] } of getHolidayCache(state).values()) {
    const isOwed = statPay.some(({ employeeId }) => employeeId === userId);
    if (isInRange(date) && (isOwed || !pay)) marks.holidays[date] = mark;
  }
  for (const request of getTimeOffRequestCache(state).values()) {
    if (request.submittedBy !== userId || (pay && !countsAsTimeOff(request))) continue;
    const days = request.days.filter(isInRange);
    if (days.length > 0) marks.leave[request.id] = Object.fromEntries(days.map((day) => [day, mark]));
  }
  return marks;
}

function markPaths(place: string, { workDays, holidays, leave }: Required<PayMarks>): Record<string, unknown> {
  const ofLeave = Object.entries(leave).flatMap(([id, days]) =>
    Object.entries(days).map(([day, mark]) => [`${place}/leave/${id}/${day}`, mark]),
  );
  const ofHolidays = Object.entries(holidays).map(([day, mark]) => [`${place}/holidays/${day}`, mark]);
  const ofWorkDays = Object.keys(workDays).length > 0 ? [[`${place}/workDays`, workDays]] : [];
  return Object.fromEntries([...ofWorkDays, ...ofHolidays, ...ofLeave]);
}
