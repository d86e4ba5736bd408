import { localizedMoment } from '../dates/localizedDates';
import type { Alert } from '../platform/alerts';
import type { Translate } from '../platform/translate';
import type { WorkDay } from '../records/workDay';
import { removeDuplicates } from '../utils/collections';

/** Tells which days a payment has left out because they are no longer what its sum was worked out from. */
export function alertChangedUnpaid(
  leftOut: readonly Pick<WorkDay, 'queryDate'>[],
  alert: Alert,
  t: Translate<'work_day:changed_unpaid_title' | 'work_day:changed_unpaid_message'>,
): void {
  if (leftOut.length === 0) return;
  const days = removeDuplicates(leftOut.map(({ queryDate }) => queryDate)).sort();
  const daysString = days.map((day) => localizedMoment(day).format('ll')).join('; ');
  alert(t('work_day:changed_unpaid_title'), t('work_day:changed_unpaid_message', { daysString }));
}
