import { HOUR_MS, instantOf, toDay } from '../dates/dates';
import { type Alert, type Answers, askYesNo } from '../platform/alerts';
import type { WorkDay } from '../records/workDay';
import { formatHours } from '../utils/format';
import type { Translate } from '../platform/translate';

/** Who enters a day after midnight, or an evening on the next day, finds the new day in the form, and would enter it for that. */
const NOT_WORKED_YET = 2 * HOUR_MS;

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

type Dated = Pick<WorkDay, 'date' | 'startTime'>;
type FutureQuestion = 'sure_future_date' | 'sure_hours_ahead';

function askAhead({ date, startTime }: Dated): FutureQuestion | undefined {
  if (date > toDay()) return 'sure_future_date';
  return instantOf(startTime) - Date.now() > NOT_WORKED_YET ? 'sure_hours_ahead' : undefined;
}

type DeletionTexts =
  | `work_day:${'delete_work_day' | 'sure_delete_work_day' | 'delete_running' | 'delete_paid'}`
  | `common:${'hour' | 'minute'}_single_letter`
  | Answers;

export function confirmWorkDayDelete(
  alert: Alert,
  t: Translate<DeletionTexts>,
  { paid, startDate, duration }: Pick<WorkDay, 'paid' | 'startDate' | 'duration'>,
): Promise<boolean> {
  // The form of a saved day that runs again shows only its clock.
  const saved = startDate && duration > 0 ? formatHours(duration, t) : undefined;
  const question = saved ? t('work_day:delete_running', { hours: saved }) : t('work_day:sure_delete_work_day');
  return askYesNo(alert, t('work_day:delete_work_day'), paid ? t('work_day:delete_paid') : question, t);
}
