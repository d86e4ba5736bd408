import { localizedMoment } from '../dates/localizedDates';
import type { Alert } from '../platform/alerts';
import type { Translate } from '../platform/translate';
import type { WorkDay } from '../records/workDay';
import { removeDuplicates } from '../utils/collections';

type Texts = 'changed_unpaid_title' | 'changed_unpaid_message' | 'paid_before_title' | 'paid_before_message';

/** Tells what a payment has left out: days that are no longer what its sum was worked out from, and what was paid already. */
export function alertLeftOut(
  { changed, wasPaid }: { changed: readonly Pick<WorkDay, 'queryDate'>[]; wasPaid: boolean },
  alert: Alert,
  t: Translate<`work_day:${Texts}`>,
): void {
  if (changed.length === 0) {
    if (wasPaid) alert(t('work_day:paid_before_title'), t('work_day:paid_before_message'));
    return;
  }
  const days = removeDuplicates(changed.map(({ queryDate }) => queryDate)).sort();
  const daysString = days.map((day) => localizedMoment(day).format('ll')).join('; ');
  const message = t('work_day:changed_unpaid_message', { daysString });
  alert(t('work_day:changed_unpaid_title'), wasPaid ? `${message}\n\n${t('work_day:paid_before_message')}` : message);
}
