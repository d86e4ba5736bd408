import { type Alert, type Answers, askYesNo } from '../platform/alerts';
import type { WorkDay } from '../records/workDay';
import { formatHours } from '../utils/format';
import type { Translate } from '../platform/translate';

export function confirmFutureWorkDaySubmit(
  alert: Alert,
  t: Translate<'work_day:future_date' | 'work_day:sure_future_date' | Answers>,
): Promise<boolean> {
  return askYesNo(alert, t('work_day:future_date'), t('work_day:sure_future_date'), t);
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
