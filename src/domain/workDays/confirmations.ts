import { instantOf, toDay } from '../dates/dates';
import { MORNING } from '../dates/shownDay';
import { type Alert, type Answers, askYesNo } from '../platform/alerts';
import type { WorkDay } from '../records/workDay';
import { removeDuplicates } from '../utils/collections';
import { formatHours } from '../utils/format';
import type { Translate } from '../platform/translate';
import { formatTime, localizedMoment } from '../dates/localizedDates';
import { LONG_CLOCK, LONGEST_SHIFT, NOT_WORKED_YET } from './limits';
import { replay, type Shift } from './replay';
import { readCovered, readLog } from './shiftLog';
import { began, ended } from './shiftSpan';

type HourLetters = `common:${'hour' | 'minute'}_single_letter`;

/** Asks about hours that lie ahead, and did not where they are corrected ones. */
export async function confirmFutureWorkDaySubmit(
  alert: Alert,
  t: Translate<`work_day:${'future_date' | FutureQuestion}` | Answers>,
  workDay: Dated,
  previous?: Dated,
): Promise<boolean> {
  const question = askAhead(workDay);
  const isAsked = question && !(previous && askAhead(previous));
  return isAsked ? askYesNo(alert, t('work_day:future_date'), t(`work_day:${question}`), t) : true;
}

type Dated = Pick<WorkDay, 'date' | 'endTime' | 'duration'>;
type FutureQuestion = 'sure_future_date' | 'sure_hours_ahead';

function askAhead({ date, endTime, duration }: Dated): FutureQuestion | undefined {
  if (date > toDay()) return 'sure_future_date';
  const earliestEnd = endTime ? instantOf(endTime) - NOT_WORKED_YET : instantOf(date) + MORNING + duration;
  return earliestEnd > Date.now() ? 'sure_hours_ahead' : undefined;
}

/** The question about hours that are to be paid, are probably those of a forgotten clock, and that nobody has found right. */
export function findLongShifts(
  t: Translate<'work_day:long_shifts_message' | HourLetters>,
  workDays: readonly WorkDay[],
): string {
  const long = workDays
    .filter((workDay) => !workDay.paid && workDay.timerStart && lengthOf(workDay) > LONG_CLOCK && !isSettled(workDay))
    .map((workDay) => {
      const day = localizedMoment(workDay.overnightStartDate ?? workDay.queryDate).format('ll');
      return `${day} (${formatHours(lengthOf(workDay), t)})`;
    });
  const shifts = removeDuplicates(long).join('; ');
  return shifts && t('work_day:long_shifts_message', { shifts });
}

/** Whether somebody has found a shift right when it was as long, or longer. */
export const isConfirmed = (workDay: WorkDay): boolean => findConfirmers(workDay).length > 0;

/** The same for a payment. Who says "Yes" to each of her long days also does so to a clock that ran through the night. */
const isSettled = (workDay: WorkDay) =>
  findConfirmers(workDay).some((by) => by !== workDay.employeeID || lengthOf(workDay) <= LONGEST_SHIFT);

const findConfirmers = (workDay: WorkDay) =>
  (workDay.editHistory ?? [])
    .filter(({ confirmed }) => confirmed && confirmed >= lengthOf(workDay))
    .map(({ employeeId }) => employeeId);

/** Whether a correction makes a day that can be worked no longer from start to end: a slip in its times would, one in its breaks shows. */
export const isNoLonger = (workDay: WorkDay, previous?: WorkDay): boolean =>
  previous !== undefined && lengthOf(workDay) <= lengthOf(previous) && lengthOf(previous) <= LONGEST_SHIFT;

/**
 * From start to end, as its clock ran. Of a night that is filed in two halves, one may be paid, or belong to another period: each
 * knows the whole.
 */
function lengthOf({ duration, startTime, endTime, overnightStartTime, overnightEndTime }: WorkDay): number {
  const [start, end] = [overnightStartTime ?? startTime, overnightEndTime ?? endTime];
  return start && end ? instantOf(end) - instantOf(start) : duration;
}

/** Notes in the latest entry of its history that somebody has found the hours of a shift right. Nobody is asked about them again. */
export function noteConfirmed(workDay: WorkDay): WorkDay {
  const confirmed = lengthOf(workDay);
  const editHistory = workDay.editHistory?.map((entry, place, { length }) =>
    place === length - 1 ? { ...entry, confirmed } : entry,
  );
  return { ...workDay, editHistory };
}

type DeletionTexts =
  | `work_day:${'delete_work_day' | 'sure_delete_work_day' | 'delete_running' | 'delete_paid' | 'delete_clocked'}`
  | HourLetters
  | Answers;

export function confirmWorkDayDelete(alert: Alert, t: Translate<DeletionTexts>, workDay: WorkDay): Promise<boolean> {
  return askYesNo(alert, t('work_day:delete_work_day'), askDelete(t, workDay), t);
}

function askDelete(t: Translate<DeletionTexts>, workDay: WorkDay): string {
  const { paid, startDate, duration } = workDay;
  // The form of a saved day that runs again shows only its clock.
  if (startDate && duration > 0) return t('work_day:delete_running', { hours: formatHours(duration, t) });
  const times = findReplaced(workDay)
    // One that was never ended has no end to name.
    .map(({ start, end }) => formatTime(start) + (end === undefined ? '' : ` – ${formatTime(end)}`))
    .join(', ');
  if (times) return t('work_day:delete_clocked', { times });
  return paid ? t('work_day:delete_paid') : t('work_day:sure_delete_work_day');
}

/** What was clocked in the time of typed hours, and comes back without them: nothing of a clock that was forgotten. */
function findReplaced(workDay: WorkDay): Shift[] {
  if (readCovered(workDay).length === 0) return [];
  const isOfTime = ({ start, end = Infinity }: Shift) =>
    workDay.startTime ? start < ended(workDay) && began(workDay) < end : toDay(start) === workDay.queryDate;
  const isKnown = ({ pressed, end = Date.now() }: Shift) => end - pressed <= LONGEST_SHIFT;
  return replay(readLog([workDay]), []).filter((shift) => isOfTime(shift) && isKnown(shift));
}
