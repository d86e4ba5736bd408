import { deleteField, doc, type DocumentReference, FieldPath, writeBatch } from 'firebase/firestore';
import { removeDuplicates } from '@/domain/utils/collections';
import { toDay } from '@/domain/dates/dates';
import { markWorkDaysPaid, markWorkDaysUnpaid } from '@/domain/recordedDates/dayChecks';
import { extractError } from '@/domain/utils/errors';
import { generateUid } from '@/domain/utils/ids';
import { formatWorkDays } from '@/domain/recordedDates/workDaysCache';
import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import type { WorkDay } from '@/domain/records/workDay';
import { fetchHolidays, holidaysOf } from '@/features/scheduling';
import { fetchTimeOffRequests, requestsOf } from '@/features/time-off';
import { firestore } from '@/services/firebase/firestore';
import { notify } from '@/services/reporting/notify';
import { inTurn, type Turn } from '@/services/server/inTurn';
import { requireConnection } from '@/services/server/saveOnline';
import { isTimeout, withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { getWorkDays } from './readWorkDays';
import { writeWorkDays } from './workDayApi';

/** Marks an employee's work days paid or unpaid, with the holidays and the leave of the range. */
export function payWorkDays(
  workDays: readonly WorkDay[] | null | undefined,
  userId: string,
  dateRange: DateRange,
  pay: boolean,
): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const mark = pay ? markWorkDaysPaid : markWorkDaysUnpaid;
    const listed = mark(workDays ?? []);
    dispatch({ type: ActionTypes.PAY_WORK_DAYS_REQUEST, workDays: listed, userId });
    try {
      await requireConnection();
      const [holidays, requests] = await Promise.all([
        fetchHolidays(pin, dateRange),
        fetchTimeOffRequests(pin, dateRange, userId),
      ]);
      const marks = [
        ...Object.values(holidays).map(({ date, paid }): Mark => {
          const document = doc(holidaysOf(pin), date);
          return {
            document,
            field: new FieldPath('paid', userId),
            before: paid?.[userId],
            after: pay ? toDay() : undefined,
          };
        }),
        ...removeDuplicates(Object.values(requests).flat()).map(({ id, paid }): Mark => {
          const document = doc(requestsOf(pin), id);
          return { document, field: new FieldPath('paid'), before: paid ?? null, after: pay ? 'paid' : null };
        }),
      ];
      const marked = await saveTogether(pin, userId, marks, async (turn) => {
        // Deleted ones must not come back.
        const stored = await getWorkDays(pin, Object.keys(listed));
        if (turn.arrived !== undefined) return stored;
        const next = Object.values(mark(stored));
        await writeWorkDays(turn, pin, stored, next);
        return next;
      });
      const days = new Set(marked.map(({ queryDate }) => queryDate));
      const held = [...(getState().workDays.employeeCache.get(userId)?.values() ?? [])].flat();
      // The days' lists are replaced whole.
      const others = held.filter(({ id, queryDate }) => days.has(queryDate) && !(id in listed));
      dispatch(
        forCompany(pin, {
          type: ActionTypes.PAY_WORK_DAYS_REQUEST_SUCCESS,
          cache: formatWorkDays([...others, ...marked]),
          userId,
          holidays: Object.fromEntries(
            Object.entries(holidays).map(([date, holiday]) => [date, markHoliday(holiday, userId, pay)]),
          ),
        }),
      );
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.PAY_WORK_DAYS_REQUEST_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

interface Mark {
  document: DocumentReference;
  field: FieldPath;
  before: string | null | undefined;
  after: string | null | undefined;
}

/** The marks lie in two databases: when the second fails, the first takes them back. */
async function saveTogether(
  pin: string,
  userId: string,
  marks: readonly Mark[],
  markWorkDays: (turn: Turn) => Promise<WorkDay[]>,
): Promise<WorkDay[]> {
  // An unanswered write is sent again: without their holidays and leave, paid days would show those as still owed.
  let isOnItsWay = false;
  const watch = (turn: Turn): Turn => ({
    ...turn,
    write: (paths, outcome) =>
      turn.write(paths, outcome).catch((error: unknown) => {
        isOnItsWay = isTimeout(error);
        throw error;
      }),
  });
  try {
    await withTimeLimit(writeMarks(marks, 'after'));
    return await inTurn(pin, [userId], generateUid(), (turn) => markWorkDays(watch(turn)));
  } catch (error) {
    // This one waits for a connection, behind the write that it takes back.
    if (!isOnItsWay) void writeMarks(marks, 'before').catch(notify);
    throw error;
  }
}

/** Only the one field of each: others may be paying somebody else. */
async function writeMarks(marks: readonly Mark[], version: 'before' | 'after'): Promise<void> {
  const batch = writeBatch(firestore());
  for (const mark of marks) {
    const value = mark[version];
    batch.update(mark.document, mark.field, value === undefined ? deleteField() : value);
  }
  if (marks.length > 0) await batch.commit();
}

function markHoliday(holiday: Holiday, userId: string, pay: boolean): Holiday {
  const { [userId]: _, ...others } = holiday.paid ?? {};
  return { ...holiday, paid: pay ? { ...others, [userId]: toDay() } : others };
}
